#include "ui/kit/event_trigger_listener.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/pointer_area.h"

namespace braxel {

using engine::EventTrigger;
using engine::PointerEvent;

REGISTER_COMPONENT(EventTriggerListener);

EventTriggerListener& EventTriggerListener::Get(engine::Object& object) {
    if (const auto listener = object.Get<EventTriggerListener>()) return *listener;
    engine::PointerArea::Ensure(object);
    return object.Add<EventTriggerListener>();
}

void EventTriggerListener::OnPointerClick(PointerEvent& event) {
    EventTrigger::OnPointerClick(event);
    if (!m_IsDraging) onClick.Raise(event);
}

void EventTriggerListener::OnPointerDown(PointerEvent& event) {
    EventTrigger::OnPointerDown(event);
    onDown.Raise(event);
}

void EventTriggerListener::OnPointerUp(PointerEvent& event) {
    EventTrigger::OnPointerUp(event);
    onUp.Raise(event);
}

void EventTriggerListener::OnPointerEnter(PointerEvent& event) {
    EventTrigger::OnPointerEnter(event);
    onEnter.Raise(event);
}

void EventTriggerListener::OnPointerExit(PointerEvent& event) {
    EventTrigger::OnPointerExit(event);
    onExit.Raise(event);
}

void EventTriggerListener::OnBeginDrag(PointerEvent& event) {
    EventTrigger::OnBeginDrag(event);
    m_StartDrag = event.pressPosition;
    onBeginDrag.Raise(event);
    if (m_DragingIgnoreClick) m_IsDraging = true;
}

void EventTriggerListener::OnDrag(PointerEvent& event) {
    EventTrigger::OnDrag(event);
    onDrag.Raise(event);
}

void EventTriggerListener::OnEndDrag(PointerEvent& event) {
    EventTrigger::OnEndDrag(event);
    if (event.isDragging) onDragComplete.Raise(event.position - m_StartDrag);
    onEndDrag.Raise(event);
    if (m_DragingIgnoreClick) m_IsDraging = false;
}

void EventTriggerListener::OnScroll(PointerEvent& event) {
    EventTrigger::OnScroll(event);
    onScroll.Raise(event);
}

void EventTriggerListener::OnSelect() {
    EventTrigger::OnSelect();
    onSelect.Raise();
}

void EventTriggerListener::OnUpdateSelected() {
    EventTrigger::OnUpdateSelected();
    onUpdateSelect.Raise();
}

}  // namespace braxel
