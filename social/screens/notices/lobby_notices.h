#pragma once

#include "engine/scene/component.h"

namespace braxel {

// Lets waiting notices in while the lobby is seen.
class LobbyNotices : public engine::Component {
public:
    void OnUpdate() override;
};

}  // namespace braxel
