#include "ui/panels/single_confirm_pop_panel.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/pointer_trigger_listener.h"
#include "ui/panels/panel_anim_util.h"

namespace braxel {

REGISTER_COMPONENT(SingleConfirmPopPanel);

void SingleConfirmPopPanel::SetData(const std::string& tip, int style, const std::string& btnText,
                                    std::function<void()> onConfirm, std::function<void()> onCancel) {
    m_TipText->SetText(tip);
    if (style == Yellow || style == Blue) {
        m_YellowConfirmBtn->GetObject().SetActive(style == Yellow);
        m_BlueConfirmBtn->GetObject().SetActive(style == Blue);
        (style == Yellow ? m_YellowBtnText : m_BlueBtnText)->SetText(btnText);
    }
    m_OnConfirm = std::move(onConfirm);
    m_OnCancel = std::move(onCancel);
}

void SingleConfirmPopPanel::OnStart() {
    m_YellowConfirmBtn->onClick.Add(this, &SingleConfirmPopPanel::OnClickBtnGo);
    m_BlueConfirmBtn->onClick.Add(this, &SingleConfirmPopPanel::OnClickBtnGo);
    PointerTriggerListener::Get(GetObject()).onClick.Add(this, [this](engine::PointerEvent&) {
        OnCloseBtn();
    });
    m_CloseCtrl->m_OnClose.Add(this, &SingleConfirmPopPanel::OnCloseBtn);
    PanelAnimUtil::BubblePopDownAnim(m_CloseCtrl->GetRect(), -175);
}

void SingleConfirmPopPanel::OnClickBtnGo() {
    Leave(m_OnConfirm);
}

void SingleConfirmPopPanel::OnCloseBtn() {
    Leave(m_OnCancel);
}

void SingleConfirmPopPanel::Leave(std::function<void()> then) {
    if (std::exchange(leaving_, true)) return;
    // Leaves first: what follows may open the next notice, which needs a bubble of its own.
    PanelAnimUtil::BubblePopHideAnim(*m_Group, GetObject());
    if (then) then();
}

}  // namespace braxel
