#include "engine/ui/input_router.h"

#include <algorithm>
#include <utility>

#include "engine/render/canvas.h"
#include "engine/render/graphic.h"
#include "engine/ui/collider.h"

namespace engine {

namespace {

// Disabling a collider makes its object unreachable, also in the middle of a drag.
bool IsReachable(const Object& object) {
    const auto collider = object.Get<BoxCollider>();
    return object.IsActiveInHierarchy() && (!collider || collider->IsEnabled());
}

template <class Handler>
std::vector<Ref<Handler>> EnabledHandlers(const Object& object) {
    auto handlers = object.GetAll<Handler>();
    std::erase_if(handlers, [](const Ref<Handler>& handler) {
        return !dynamic_cast<Component&>(*handler).IsActiveAndEnabled();
    });
    return handlers;
}

// The nearest object, from this one upwards, that handles this kind of event and wants this one.
template <class Handler, class Wants>
Ref<Object> FindTarget(Ref<Object> object, Wants wants) {
    for (; object; object = object->Parent()) {
        const auto handlers = EnabledHandlers<Handler>(*object);
        if (std::ranges::any_of(handlers, [&](const auto& handler) { return wants(*handler); }))
            return object;
    }
    return {};
}

template <class Handler>
Ref<Object> FindTarget(Ref<Object> object) {
    return FindTarget<Handler>(object, [](const Handler&) { return true; });
}

template <class Handler, class... Parameters, class... Args>
void SendTo(Ref<Object> object, void (Handler::*handle)(Parameters...), Args&&... args) {
    if (object && IsReachable(*object)) Send(*object, handle, args...);
}

}  // namespace

std::vector<PointerHit> HitsAt(Vec2 position) {
    std::vector<PointerHit> hits;
    for (const GraphicHit& hit : GraphicsAt(position)) {
        hits.push_back({&hit.graphic->GetObject(), hit.worldPoint});
    }
    std::ranges::move(CollidersAt(position), std::back_inserter(hits));
    return hits;
}

InputRouter& InputRouter::Get() {
    static auto& router = *new InputRouter;
    return router;
}

void InputRouter::Track(Vec2 position) {
    event_.delta = position - event_.position;
    event_.position = position;
    const auto hits = HitsAt(position);
    event_.hit = hits.empty() ? PointerHit() : hits.front();
    Hover(event_.hit.object);
}

void InputRouter::Hover(Ref<Object> object) {
    const auto target = FindTarget<HoverHandler>(object);
    if (target == hovered_) return;
    SendTo(std::exchange(hovered_, target), &HoverHandler::OnPointerExit, event_);
    SendTo(target, &HoverHandler::OnPointerEnter, event_);
}

void InputRouter::Press(Vec2 position) {
    if (pressed_) Release(event_.position);
    Track(position);
    pressed_ = true;
    event_.delta = {0, 0};
    event_.pressPosition = position;
    event_.isDragging = false;
    const Ref<Object> object = event_.hit.object;
    // All targets are found before the first handler can change what lies there.
    const auto selected = FindTarget<SelectHandler>(object);
    event_.pressObject = FindTarget<PointerDownHandler>(object);
    event_.dragObject = FindTarget<DragHandler>(object);
    clickObject_ = FindTarget<PointerClickHandler>(object);
    Select(selected);
    for (auto target = event_.dragObject; target; target = FindTarget<DragHandler>(target->Parent())) {
        SendTo(target, &DragHandler::OnPotentialDrag, event_);
    }
    SendTo(event_.pressObject, &PointerDownHandler::OnPointerDown, event_);
}

void InputRouter::Move(Vec2 position) {
    Track(position);
    if (!pressed_) return;
    const bool begins = !event_.isDragging && event_.dragObject &&
                        glm::distance(position, event_.pressPosition) >= kDragThreshold;
    if (begins) BeginDrag();
    if (event_.isDragging) SendTo(event_.dragObject, &DragHandler::OnDrag, event_);
}

void InputRouter::BeginDrag() {
    const auto wants = [this](const DragHandler& handler) { return handler.WantsDrag(event_); };
    if (const auto wanting = FindTarget<DragHandler>(event_.dragObject, wants)) event_.dragObject = wanting;
    event_.isDragging = true;
    if (event_.dragObject != clickObject_) clickObject_ = {};
    if (event_.dragObject != event_.pressObject) {
        SendTo(std::exchange(event_.pressObject, {}), &PointerUpHandler::OnPointerUp, event_);
    }
    SendTo(event_.dragObject, &DragHandler::OnBeginDrag, event_);
}

void InputRouter::Release(Vec2 position) {
    if (position != event_.position) Move(position);
    if (!std::exchange(pressed_, false)) return;
    event_.delta = {0, 0};
    SendTo(event_.pressObject, &PointerUpHandler::OnPointerUp, event_);
    const auto clicked = std::exchange(clickObject_, {});
    if (clicked && clicked == FindTarget<PointerClickHandler>(event_.hit.object)) {
        SendTo(clicked, &PointerClickHandler::OnPointerClick, event_);
    }
    if (event_.isDragging) SendTo(event_.dragObject, &DragHandler::OnEndDrag, event_);
    event_.isDragging = false;
    event_.pressObject = event_.dragObject = {};
}

void InputRouter::Wheel(Vec2 notches) {
    Track(event_.position);
    event_.wheel = notches;
    const auto wants = [this](const ScrollHandler& handler) { return handler.WantsScroll(event_); };
    SendTo(FindTarget<ScrollHandler>(event_.hit.object, wants), &ScrollHandler::OnScroll, event_);
    event_.wheel = {0, 0};
}

void InputRouter::Leave() {
    clickObject_ = {};
    // Nobody released the pointer, so the dragged object gets the end of the drag with isDragging unset.
    const auto dragged = std::exchange(event_.isDragging, false) ? event_.dragObject : Ref<Object>();
    Release(event_.position);
    SendTo(dragged, &DragHandler::OnEndDrag, event_);
    event_.hit = {};
    Hover({});
}

void InputRouter::ForgetPress(const Object& changed) {
    if (clickObject_ && (&*clickObject_ == &changed || clickObject_->IsBelow(changed))) clickObject_ = {};
}

void InputRouter::Select(Ref<Object> object) {
    if (object == selected_ || (!object && !selected_)) return;
    const auto before = std::exchange(selected_, object);
    if (before) Send(*before, &SelectHandler::OnDeselect);
    // Whoever lost the focus may have given it to somebody else.
    if (object && selected_ == object) Send(*object, &SelectHandler::OnSelect);
}

void InputRouter::UpdateSelected() {
    SendTo(selected_, &SelectHandler::OnUpdateSelected);
}

void InputRouter::Key(KeyStroke stroke) {
    SendTo(selected_, &KeyboardHandler::OnKey, stroke);
}

void InputRouter::Type(const std::string& text) {
    SendTo(selected_, &KeyboardHandler::OnType, text);
}

void InputRouter::Compose(const std::string& text) {
    SendTo(selected_, &KeyboardHandler::OnCompose, text);
}

}  // namespace engine
