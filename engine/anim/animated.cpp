#include "engine/anim/animated.h"

#include <algorithm>
#include <vector>

#include "engine/app/frame_loop.h"
#include "engine/core/call_out.h"
#include "engine/core/clock.h"

namespace engine {
namespace {

// Places of those that stopped meanwhile are empty until the step has ended.
std::vector<Animated*>& All() {
    static auto& all = *new std::vector<Animated*>;
    return all;
}

}  // namespace

Animated::~Animated() {
    EndAnimating();
}

void Animated::BeginAnimating() {
    static const bool attached = [] {
        FrameLoop::Get().Attach(FrameStep::Animators, "animators", [] {
            auto& all = All();
            for (std::size_t i = 0; i < all.size(); ++i) {
                if (all[i]) CallOut("animation", {}, [&] { all[i]->Animate(Clock::Get().FrameTime()); });
            }
            std::erase(all, nullptr);
        });
        return true;
    }();
    static_cast<void>(attached);
    if (std::ranges::find(All(), this) == All().end()) All().push_back(this);
}

void Animated::EndAnimating() {
    std::ranges::replace(All(), this, static_cast<Animated*>(nullptr));
}

}  // namespace engine
