#include "ui/panels/single_confirm_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "ui/panels/panel_anim_util.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(SingleConfirmPanel);

void SingleConfirmPanel::SetInfo(const std::string& text, const std::string& btnText,
                                 std::function<void()> onConfirm) {
    m_Text->SetText(text);
    m_BtnText->SetText(btnText);
    m_OnConfirm = std::move(onConfirm);
}

void SingleConfirmPanel::OnStart() {
    m_GreyBack->SetColor({0, 0, 0, 0});
    engine::Tween::Fade(m_GreyBack, PanelAnimUtil::kDim, 0.2f);
    m_ConfirmBtn->onClick.Add(this, &SingleConfirmPanel::OnConfirmBtn);
}

void SingleConfirmPanel::OnConfirmBtn() {
    PanelMgr::Instance().ClosePanel(GetObject());
    if (m_OnConfirm) m_OnConfirm();
}

}  // namespace braxel
