#pragma once

#include <vector>

#include "engine/scene/object.h"

namespace braxel {

// The steps in which a thing is collected, up to five.
class Phases : public engine::Component {
public:
    // How full each of them is, from 0 to 1; the others are hidden. Those that are unlocked glow.
    void Show(const std::vector<float>& shares, const std::vector<bool>& unlocked = {});

private:
    engine::Refs<engine::Object> phases_ = BindAll("phases");
};

}  // namespace braxel
