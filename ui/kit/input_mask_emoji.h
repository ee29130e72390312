#pragma once

#include "engine/scene/component.h"

namespace braxel {

// Rejects emoji, pictographs and combining marks in the input field of its object.
class InputMaskEmoji : public engine::Component {
public:
    void OnCreate() override;
};

}  // namespace braxel
