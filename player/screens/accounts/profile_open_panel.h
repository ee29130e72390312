#pragma once

#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The profile was opened on another device, and this one is signed out. Every way to close the card leads on:
// who has an account chooses how to sign in, anybody else goes on with this device's own profile.
class ProfileOpenPanel : public engine::Component {
public:
    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Button> m_CancelBtn = Bind("m_CancelBtn");
};

}  // namespace braxel
