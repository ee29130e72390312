#pragma once

#include <functional>
#include <string>

#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/panels/fading_panel.h"

namespace braxel {

// A message on top of everything else, which the player must confirm.
class SingleConfirmPanel : public engine::Component {
public:
    void SetInfo(const std::string& text, const std::string& btnText, std::function<void()> onConfirm = {});

    void OnStart() override;

private:
    void OnConfirmBtn();

    engine::Ref<FadingPanel> panel_ = Bind(".");
    engine::Ref<engine::Label> m_Text = Bind("m_Text");
    engine::Ref<engine::Button> m_ConfirmBtn = Bind("m_ConfirmBtn");
    engine::Ref<engine::Label> m_BtnText = Bind("m_BtnText");
    std::function<void()> m_OnConfirm;
};

}  // namespace braxel
