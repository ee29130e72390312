#pragma once

#include "engine/scene/component.h"

namespace braxel {

// Keeps emoji, pictographs and combining marks out of the input field of its object.
class InputMaskEmoji : public engine::Component {
public:
    void OnCreate() override;
};

}  // namespace braxel
