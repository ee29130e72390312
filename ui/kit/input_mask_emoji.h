#pragma once

#include "engine/scene/component.h"

namespace braxel {

// Rejects emoji, pictographs and combining marks in the input field of its object.
// No screen uses it yet.
class InputMaskEmoji : public engine::Component {
public:
    void OnCreate() override;
};

}  // namespace braxel
