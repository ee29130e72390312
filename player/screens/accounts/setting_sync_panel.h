#pragma once

#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Links the current profile to an account, so that the player can sign in on any device.
class SettingSyncPanel : public engine::Component {
public:
    // Opens the panel for the player, or says that there is nothing to link.
    static void Offer();
    void SetSync();    // opened by the player
    void SetSecure();  // suggested by the game

    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Object> m_Sync = Bind("m_Back/m_Sync");
    engine::Ref<engine::Object> m_Secure = Bind("m_Back/m_Secure");
    engine::Ref<engine::Button> m_GoogleBtn = Bind("m_Back/m_GoogleBtn");
    engine::Ref<engine::Button> m_AppleBtn = Bind("m_Back/m_AppleBtn");
};

}  // namespace braxel
