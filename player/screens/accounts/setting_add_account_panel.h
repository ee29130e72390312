#pragma once

#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Signs in with another account, and keeps the saved ones.
class SettingAddAccountPanel : public engine::Component {
public:
    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Button> m_GoogleBtn = Bind("m_Back/m_GoogleBtn");
    engine::Ref<engine::Button> m_AppleBtn = Bind("m_Back/m_AppleBtn");
};

}  // namespace braxel
