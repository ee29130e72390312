#pragma once

#include "engine/ui/button.h"

namespace braxel {

// A button of a running game. If there is a premove, a tap only cancels that.
class BaseGameButton : public engine::Button {
protected:
    bool SwallowsClick() override;
};

}  // namespace braxel
