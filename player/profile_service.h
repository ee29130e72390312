#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "player/profile_entity.h"

namespace braxel {

// What "ProfilePanel" is to the ProfileService.
class IProfilePanel {
public:
    virtual ~IProfilePanel() = default;
    virtual void Init(std::int64_t uid) = 0;  // empty until that player's profile has come
    // Both are ignored where another player is shown by now.
    virtual void RefreshContent(ProfilePtr profile) = 0;
    // There is nothing to retry once the player has left the game.
    virtual void ShowFailure(std::int64_t uid, std::function<void()> onRetry) = 0;
};

class ProfileService {
public:
    // The one way to open a profile, the player's own included. Does nothing for nobody (-1), and while a
    // profile lies on top already.
    void ShowProfilePanel(std::int64_t uid);
    // From now on a tap on this head opens that player's profile. That of a bot, who has none, keeps still.
    void OpenWith(engine::Object& head, std::int64_t uid);
    void OpenWith(engine::Button& head, std::int64_t uid);
};

}  // namespace braxel
