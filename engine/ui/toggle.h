#pragma once

#include <vector>

#include "engine/core/event.h"
#include "engine/scene/object.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/pointer.h"

namespace engine {

class ToggleGroup;

// An on/off button. In a group only one member is on: the old one reports off before the new one reports on.
// A tap on the member that is on keeps it on, and reports on again.
class Toggle : public Component, public PointerClickHandler {
public:
    Event<bool> onValueChanged;  // also raised when code changes the value, inside that call

    bool IsOn() const { return on_; }
    void SetOn(bool on);
    void SetOnSilently(bool on);

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable) { interactable_ = interactable; }
    Ref<ToggleGroup> Group() const { return group_; }
    void SetGroup(Ref<ToggleGroup> group);

    void OnCreate() override;
    void OnDestroy() override;
    void OnPointerClick(PointerEvent& event) override;
    void CopyFrom(const Component& source) override;

private:
    friend class ToggleGroup;
    void Report();
    void Show();

    Ref<Object> mark_ = BindOptional("mark");  // visible while it is on
    Ref<ToggleGroup> group_;                   // the nearest group above, unless code sets another
    WiredCall changed_ = Value("changed", WiredCall());
    bool on_ = Value("on", false);
    bool interactable_ = Value("interactable", true);
};

class ToggleGroup : public Component {
public:
    Ref<Toggle> Active() const;  // the member that is on

private:
    friend class Toggle;

    std::vector<Ref<Toggle>> members_;
};

}  // namespace engine
