#pragma once

#include "engine/ui/button.h"

namespace braxel {

// A button of a running game. While a premove waits, a tap takes that back and nothing else.
class BaseGameButton : public engine::Button {
protected:
    bool SwallowsClick() override;
};

}  // namespace braxel
