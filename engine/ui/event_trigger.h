#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace engine {

// A call that a template wires: "Class.Operation" or "Class.Operation argument". It runs the operation on the
// nearest component of that class, searching upwards from the caller's object.
class WiredCall {
public:
    bool IsSet() const { return !component_.empty(); }
    void Run(Component& caller) const;

private:
    friend void FromText(std::string_view text, WiredCall& call);

    std::string component_, operation_, argument_;
};
void FromText(std::string_view text, WiredCall& call);

// Handles all pointer events, which therefore don't reach its parents. It runs the calls that the template
// wires: <EventTrigger click="RankPanel.Close"/>. Subclasses call its handlers first.
class EventTrigger : public Component,
                     public PointerDownHandler,
                     public PointerUpHandler,
                     public PointerClickHandler,
                     public DragHandler,
                     public HoverHandler,
                     public ScrollHandler,
                     public SelectHandler {
public:
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnUpdateSelected() override;

private:
    WiredCall down_ = Value("down", WiredCall());
    WiredCall up_ = Value("up", WiredCall());
    WiredCall click_ = Value("click", WiredCall());
    WiredCall beginDrag_ = Value("beginDrag", WiredCall());
    WiredCall drag_ = Value("drag", WiredCall());
    WiredCall endDrag_ = Value("endDrag", WiredCall());
    WiredCall enter_ = Value("enter", WiredCall());
    WiredCall exit_ = Value("exit", WiredCall());
    WiredCall scroll_ = Value("scroll", WiredCall());
    WiredCall select_ = Value("select", WiredCall());
    WiredCall deselect_ = Value("deselect", WiredCall());
    WiredCall updateSelected_ = Value("updateSelected", WiredCall());
};

}  // namespace engine
