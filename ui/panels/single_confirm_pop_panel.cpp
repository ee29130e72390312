#include "ui/panels/single_confirm_pop_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/pointer_trigger_listener.h"
#include "ui/panels/panel_anim_util.h"

namespace braxel {
namespace {

constexpr float kPawnLooks = 16, kPawnHides = -100;
constexpr float kStays = 6;  // seconds; no longer, since it may cover a card's close button

}  // namespace

REGISTER_COMPONENT(SingleConfirmPopPanel);

void SingleConfirmPopPanel::SetData(const std::string& tip, int style, const std::string& btnText,
                                    std::function<void()> onConfirm, std::function<void()> onCancel) {
    m_TipText->SetText(tip);
    if (style == Yellow || style == Blue) {
        m_YellowConfirmBtn->GetObject().SetActive(style == Yellow);
        m_BlueConfirmBtn->GetObject().SetActive(style == Blue);
        (style == Yellow ? m_YellowBtnText : m_BlueBtnText)->SetText(btnText);
        pawn_->SetSprite(style == Yellow ? yellowPawn_ : bluePawn_);
    }
    m_OnConfirm = std::move(onConfirm);
    m_OnCancel = std::move(onCancel);
}

void SingleConfirmPopPanel::GiveWayWhen(std::function<bool()> isInTheWay, std::function<void()> onGaveWay) {
    isInTheWay_ = std::move(isInTheWay);
    onGaveWay_ = std::move(onGaveWay);
}

void SingleConfirmPopPanel::OnUpdate() {
    if (!leaving_ && isInTheWay_ && isInTheWay_()) Leave(onGaveWay_);
}

void SingleConfirmPopPanel::OnStart() {
    m_YellowConfirmBtn->onClick.Add(this, &SingleConfirmPopPanel::OnClickBtnGo);
    m_BlueConfirmBtn->onClick.Add(this, &SingleConfirmPopPanel::OnClickBtnGo);
    PointerTriggerListener::Get(GetObject()).onClick.Add(this, [this](engine::PointerEvent&) {
        OnCloseBtn();
    });
    m_CloseCtrl->m_OnClose.Add(this, &SingleConfirmPopPanel::OnCloseBtn);
    PanelAnimUtil::BubblePopDownAnim(m_CloseCtrl->GetRect(), -175);
    engine::Tween::MoveAnchored(pawn_, {engine::kKeep, kPawnLooks}, 0.25f)
        .SetDelay(0.45f)
        .SetEase(engine::Curve({{0, 0}, {0.6f, 1.15f}, {1, 1}}));
    StartRoutine([this]() -> engine::Routine {
        co_await engine::Seconds{kStays};
        OnCloseBtn();
    });
}

void SingleConfirmPopPanel::OnClickBtnGo() {
    Leave(m_OnConfirm);
}

void SingleConfirmPopPanel::OnCloseBtn() {
    Leave(m_OnCancel);
}

void SingleConfirmPopPanel::Leave(std::function<void()> then) {
    if (std::exchange(leaving_, true)) return;
    engine::Tween::MoveAnchored(pawn_, {engine::kKeep, kPawnHides}, 0.1f);
    // Closes first, since the callback may open the next toast, which needs a panel of its own.
    PanelAnimUtil::BubblePopHideAnim(*m_Group, GetObject());
    if (then) then();
}

}  // namespace braxel
