#include "ui/panels/pop_panel_anim_ctrl.h"

#include <algorithm>

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"
#include "ui/kit/event_trigger_listener.h"

namespace braxel {

using engine::PointerEvent;
using engine::Tween;

REGISTER_COMPONENT(PopPanelAnimCtrl);

void PopPanelAnimCtrl::OnCreate() {
    EventTriggerListener& listener = EventTriggerListener::Get(GetObject());
    listener.onDown.Add(this, &PopPanelAnimCtrl::OnPointerDown);
    listener.onUp.Add(this, &PopPanelAnimCtrl::OnPointerUp);
    listener.onBeginDrag.Add(this, &PopPanelAnimCtrl::OnBeginDrag);
    listener.onDrag.Add(this, &PopPanelAnimCtrl::OnDrag);
    listener.onEndDrag.Add(this, &PopPanelAnimCtrl::OnEndDrag);
}

void PopPanelAnimCtrl::OnPointerDown(PointerEvent&) {
    Tween::Scale(GetRect(), m_ClickScale, 0.2f);
}

void PopPanelAnimCtrl::OnPointerUp(PointerEvent&) {
    Tween::Scale(GetRect(), 1, 0.2f);
}

void PopPanelAnimCtrl::OnBeginDrag(PointerEvent&) {
    Tween::CompleteOn(GetRect(), engine::TweenKind::Position);
    m_OriginPosition = GetRect().AnchoredPosition();
}

void PopPanelAnimCtrl::OnDrag(PointerEvent& event) {
    constexpr float kReach = 512;
    const engine::Vec2 position = GetRect().AnchoredPosition();
    const float factor = std::max(0.f, 1 - glm::distance(position, m_OriginPosition) / kReach);
    GetRect().SetAnchoredPosition({position.x, position.y + event.delta.y * factor});
}

void PopPanelAnimCtrl::OnEndDrag(PointerEvent& event) {
    const float pushed = GetRect().AnchoredPosition().y - m_OriginPosition.y;
    if (pushed > m_UpCloseLimitLength && event.isDragging) {
        m_OnClose.Raise();
    } else {
        Tween::MoveAnchored(GetRect(), m_OriginPosition, 0.2f).SetEase(engine::Ease::InSine);
    }
}

}  // namespace braxel
