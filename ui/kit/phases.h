#pragma once

#include <vector>

#include "engine/scene/object.h"

namespace braxel {

// The phases of an item in a collection, up to five.
class Phases : public engine::Component {
public:
    // Shows the progress of each phase, from 0 to 1, and hides the others. Unlocked phases glow.
    void Show(const std::vector<float>& shares, const std::vector<bool>& unlocked = {});

private:
    engine::Refs<engine::Object> phases_ = BindAll("phases");
};

}  // namespace braxel
