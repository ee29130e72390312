#pragma once

#include "engine/scene/component.h"

namespace braxel {

// Keys for developers, in their builds only and never while somebody types: S opens the collection as a
// panel, G the developer's panel.
class WQX : public engine::Component {
public:
    void OnUpdate() override;
};

}  // namespace braxel
