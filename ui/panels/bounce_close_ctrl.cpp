#include "ui/panels/bounce_close_ctrl.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"
#include "framework/local_player.h"
#include "ui/kit/event_trigger_listener.h"

namespace braxel {

using engine::PointerEvent;

REGISTER_COMPONENT(BounceCloseCtrl);

void BounceCloseCtrl::OnCreate() {
    m_OriginPosition = GetRect().AnchoredPosition();
    EventTriggerListener& listener = EventTriggerListener::Get(GetObject());
    listener.m_DragingIgnoreClick = true;
    listener.onBeginDrag.Add(this, &BounceCloseCtrl::OnBeginDrag);
    listener.onDrag.Add(this, &BounceCloseCtrl::OnDrag);
    listener.onEndDrag.Add(this, &BounceCloseCtrl::OnEndDrag);
}

void BounceCloseCtrl::OnBeginDrag(PointerEvent&) {
    if (LocalPlayer::Get().isTutorialActive) return;
    // Completes a running animation first, since the card would otherwise spring back to a position in its
    // middle.
    engine::Tween::CompleteOn(GetRect(), engine::TweenKind::Position);
    m_OriginPosition = GetRect().AnchoredPosition();
}

void BounceCloseCtrl::OnDrag(PointerEvent& event) {
    if (LocalPlayer::Get().isTutorialActive) return;
    const engine::Vec2 position = GetRect().AnchoredPosition();
    if (position.y > m_OriginPosition.y + m_UpLimitLength) return;
    GetRect().SetAnchoredPosition({position.x, position.y + event.delta.y});
}

void BounceCloseCtrl::OnEndDrag(PointerEvent& event) {
    if (LocalPlayer::Get().isTutorialActive) return;
    const float pulled = m_OriginPosition.y - GetRect().AnchoredPosition().y;
    if (pulled > m_DownCloseLimitLength && event.isDragging && m_OnClose.HasListeners())
        return m_OnClose.Raise();
    engine::Tween::MoveAnchored(GetRect(), m_OriginPosition, 0.2f).SetEase(engine::Ease::InSine);
}

}  // namespace braxel
