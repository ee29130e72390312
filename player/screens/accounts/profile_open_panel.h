#pragma once

#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "net/net_panels.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Tells why this device is signed out. Every way to close the card leads on: who has an account chooses how
// to sign in, anybody else goes on with this device's own profile.
class ProfileOpenPanel : public engine::Component {
public:
    void Explain(SignOutCause cause);

    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Button> m_CancelBtn = Bind("m_CancelBtn");
    engine::Ref<engine::Label> title_ = Bind("m_Back/Title");
    engine::Ref<engine::Label> text_ = Bind("m_Back/Text");
};

}  // namespace braxel
