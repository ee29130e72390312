#include "ui/kit/drag_event_bind_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/event_trigger_listener.h"

namespace braxel {

using engine::ScrollView;

REGISTER_COMPONENT(DragEventBindCtrl);

void DragEventBindCtrl::OnStart() {
    if (!m_ScrollRect) m_ScrollRect = GetObject().GetInParents<ScrollView>();
    EventTriggerListener& listener = EventTriggerListener::Get(GetObject());
    listener.m_DragingIgnoreClick = m_IsDragIgnoreClick;
    ScrollView* list = &*m_ScrollRect;
    drags_ += listener.onBeginDrag.Add(list, &ScrollView::OnBeginDrag);
    drags_ += listener.onDrag.Add(list, &ScrollView::OnDrag);
    drags_ += listener.onEndDrag.Add(list, &ScrollView::OnEndDrag);
    drags_ += listener.onScroll.Add(list, &ScrollView::OnScroll);
}

void DragEventBindCtrl::OnDestroy() {
    if (const auto listener = GetObject().Get<EventTriggerListener>()) listener->m_DragingIgnoreClick = false;
    drags_.DisconnectAll();
}

}  // namespace braxel
