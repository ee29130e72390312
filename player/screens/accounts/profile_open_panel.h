#pragma once

#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "net/net_panels.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Explains why this device is signed out. After it closes, players who had an account choose how to sign in,
// and others get this device's guest profile.
class ProfileOpenPanel : public engine::Component {
public:
    void Explain(SignOutCause cause);

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Button> m_CancelBtn = Bind("m_CancelBtn");
    engine::Ref<engine::Label> title_ = Bind("m_Back/Title");
    engine::Ref<engine::Label> text_ = Bind("m_Back/Text");
};

}  // namespace braxel
