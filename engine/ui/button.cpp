#include "engine/ui/button.h"

#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/pointer_area.h"

namespace engine {

void Button::Press() {
    click_.Run(*this);
    onClick.RaiseEach("button click");
}

void Button::SetInteractable(bool interactable) {
    if (interactable_ == interactable) return;
    interactable_ = interactable;
    ShowState();
}

void Button::OnCreate() {
    PointerArea::Ensure(GetObject());
    if (!picture_) picture_ = GetObject().Get<Image>();  // not just any Graphic: its shadow may come first
    if (!picture_) picture_ = GetObject().Get<Graphic>();
    ShowState();
}

void Button::OnHide() {
    if (!std::exchange(pressed_, false)) return;
    ShowState();
}

void Button::OnPointerDown(PointerEvent&) {
    pressed_ = Answers();
    meaning_ = onClick.TimesCleared();
    ShowState();
}

void Button::OnPointerUp(PointerEvent&) {
    pressed_ = false;
    ShowState();
}

void Button::OnPointerClick(PointerEvent&) {
    if (interactable_ && onClick.TimesCleared() == meaning_ && !SwallowsClick()) Press();
}

void Button::ShowState() {
    if (!picture_) return;
    // A colour that code has set meanwhile is kept.
    if (tinted_ && picture_->GetColor() == *tinted_) picture_->SetColor(plain_);
    tinted_.reset();
    if (interactable_ && !pressed_) return;
    plain_ = picture_->GetColor();
    tinted_ = plain_ * (interactable_ ? pressedColor_ : disabledColor_);
    picture_->SetColor(*tinted_);
}

void Button::CopyFrom(const Component& source) {
    const auto& original = static_cast<const Button&>(source);
    interactable_ = original.interactable_;
    plain_ = original.plain_;
    tinted_ = original.tinted_;
}

REGISTER_COMPONENT(Button);

}  // namespace engine
