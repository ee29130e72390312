#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

#include "engine/core/call_out.h"

namespace engine {

// The objects that a frame step visits, in the order in which they joined. They may join and leave during a
// visit.
template <class Member>
class Roster {
public:
    void Join(Member& member) {
        if (std::ranges::find(members_, &member) == members_.end()) members_.push_back(&member);
    }
    // The slot stays empty until the next visit has ended.
    void Leave(Member& member) { std::ranges::replace(members_, &member, static_cast<Member*>(nullptr)); }

    template <class Visit>
    void Each(std::string_view name, Visit visit) {
        for (std::size_t i = 0; i < members_.size(); ++i) {
            if (members_[i]) CallOut(name, {}, [&] { visit(*members_[i]); });
        }
        std::erase(members_, nullptr);
    }

private:
    std::vector<Member*> members_;
};

}  // namespace engine
