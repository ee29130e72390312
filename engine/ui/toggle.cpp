#include "engine/ui/toggle.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/input_router.h"
#include "engine/ui/pointer_area.h"

namespace engine {

void Toggle::OnCreate() {
    PointerArea::Ensure(GetObject());
    if (!group_) SetGroup(GetObject().GetInParents<ToggleGroup>());
    Show();
}

void Toggle::OnDestroy() {
    if (group_) std::erase(group_->members_, Ref<Toggle>(this));
}

void Toggle::SetGroup(Ref<ToggleGroup> group) {
    if (group_) std::erase(group_->members_, Ref<Toggle>(this));
    group_ = group;
    if (!group_) return;
    const auto active = group_->Active();
    if (on_ && active) SetOnSilently(false);
    group_->members_.push_back(this);
}

void Toggle::SetOn(bool on) {
    if (on == on_) return;
    if (!on && group_ && group_->Active() == Ref<Toggle>(this)) return;
    const auto before = on && group_ ? group_->Active() : Ref<Toggle>();
    const Ref<Toggle> self = this;
    on_ = on;
    Show();
    if (before) {
        before->on_ = false;
        before->Show();
        before->Report();
    }
    // The listeners of the previous toggle may have changed the choice again.
    if (self && on_ == on) Report();
}

void Toggle::SetOnSilently(bool on) {
    if (on && group_) {
        if (const auto before = group_->Active(); before && before != Ref<Toggle>(this)) {
            before->on_ = false;
            before->Show();
        }
    }
    on_ = on;
    Show();
}

void Toggle::OnPointerClick(PointerEvent&) {
    if (!interactable_) return;
    if (on_ && group_) {
        Report();
    } else {
        InputRouter::Get().ForgetPress(GetObject());  // a double click switches it once
        SetOn(!on_);
    }
}

void Toggle::Report() {
    const Ref<Toggle> self = this;
    changed_.Run(*this);
    if (self) onValueChanged.RaiseEach("toggle change", on_);
}

void Toggle::Show() {
    if (mark_) mark_->SetActive(on_);
}

Ref<Toggle> ToggleGroup::Active() const {
    for (const auto& member : members_) {
        if (member && member->on_) return member;
    }
    return {};
}

void Toggle::CopyFrom(const Component& source) {
    const auto& original = static_cast<const Toggle&>(source);
    on_ = original.on_;
    interactable_ = original.interactable_;
}

REGISTER_COMPONENT(Toggle);
REGISTER_COMPONENT(ToggleGroup);

}  // namespace engine
