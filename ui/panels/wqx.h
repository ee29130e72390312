#pragma once

#include "engine/scene/component.h"

namespace braxel {

// Keyboard shortcuts for developers, only in their builds and not while the player types: S opens the
// collection as a panel, and G the developer's panel.
class WQX : public engine::Component {
public:
    void OnUpdate() override;
};

}  // namespace braxel
