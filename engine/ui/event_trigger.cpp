#include "engine/ui/event_trigger.h"

#include <stdexcept>

#include "engine/core/call_out.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

void FromText(std::string_view text, WiredCall& call) {
    const auto dot = text.find('.');
    if (dot == text.npos)
        throw std::invalid_argument('"' + std::string(text) + "\" is not of the form \"Class.Operation\"");
    const auto blank = text.find(' ', dot);
    call.component_ = text.substr(0, dot);
    call.operation_ = text.substr(dot + 1, blank == text.npos ? blank : blank - dot - 1);
    if (blank != text.npos) call.argument_ = text.substr(blank + 1);
    ComponentType::Find(call.component_).FindOperation(call.operation_);
}

void WiredCall::Run(Component& caller) const {
    if (!IsSet()) return;
    CallOut("wired call", &caller, [&] {
        for (Ref<Object> object = &caller.GetObject(); object; object = object->Parent()) {
            for (const auto& component : object->GetAll<Component>()) {
                if (ComponentType::NameOf(*component) != component_) continue;
                ComponentType::Find(component_).FindOperation(operation_).call(*component, argument_);
                return;
            }
        }
        throw std::runtime_error("no " + component_ + " at or above " + caller.GetObject().Path());
    });
}

void EventTrigger::OnPointerDown(PointerEvent&) {
    down_.Run(*this);
}
void EventTrigger::OnPointerUp(PointerEvent&) {
    up_.Run(*this);
}
void EventTrigger::OnPointerClick(PointerEvent&) {
    click_.Run(*this);
}
void EventTrigger::OnBeginDrag(PointerEvent&) {
    beginDrag_.Run(*this);
}
void EventTrigger::OnDrag(PointerEvent&) {
    drag_.Run(*this);
}
void EventTrigger::OnEndDrag(PointerEvent&) {
    endDrag_.Run(*this);
}
void EventTrigger::OnPointerEnter(PointerEvent&) {
    enter_.Run(*this);
}
void EventTrigger::OnPointerExit(PointerEvent&) {
    exit_.Run(*this);
}
void EventTrigger::OnScroll(PointerEvent&) {
    scroll_.Run(*this);
}
void EventTrigger::OnSelect() {
    select_.Run(*this);
}
void EventTrigger::OnDeselect() {
    deselect_.Run(*this);
}
void EventTrigger::OnUpdateSelected() {
    updateSelected_.Run(*this);
}

REGISTER_COMPONENT(EventTrigger);

}  // namespace engine
