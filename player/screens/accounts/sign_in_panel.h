#pragma once

#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// The sign-in screen.
class SignInPanel : public engine::Component {
public:
    void OnCreate() override;

private:
    void ShowKings();
    void OnUnsecured();

    engine::Ref<engine::Label> m_PlayerText = Bind("m_PlayerText");
    engine::Ref<engine::Label> text_ = Bind("Ways/Text");
    engine::Ref<engine::Button> m_GoogleBtn = Bind("m_GoogleBtn");
    engine::Ref<engine::Button> m_AppleBtn = Bind("m_AppleBtn");
    engine::Ref<engine::Button> m_UnsecuredBtn = Bind("m_UnsecuredBtn");
    engine::Refs<engine::Object> lines_ = BindAll("lines");
};

}  // namespace braxel
