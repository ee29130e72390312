#include "ui/panels/single_confirm_panel.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(SingleConfirmPanel);

void SingleConfirmPanel::SetInfo(const std::string& text, const std::string& btnText,
                                 std::function<void()> onConfirm) {
    m_Text->SetText(text);
    m_BtnText->SetText(btnText);
    m_OnConfirm = std::move(onConfirm);
}

void SingleConfirmPanel::OnStart() {
    m_ConfirmBtn->onClick.Add(this, &SingleConfirmPanel::OnConfirmBtn);
}

void SingleConfirmPanel::OnConfirmBtn() {
    panel_->Close(m_OnConfirm);
}

}  // namespace braxel
