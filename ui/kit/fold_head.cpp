#include "ui/kit/fold_head.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/input_router.h"

namespace braxel {
namespace {

constexpr float kClosed = 90;  // the arrow points to the right

}  // namespace

REGISTER_COMPONENT(FoldHead);

void FoldHead::OnCreate() {
    arrow_->GetTransform().SetLocalRotation({0, 0, isOpen_ ? 0 : kClosed});
    button_->onClick.Add(this, [this] {
        engine::InputRouter::Get().ForgetPress(GetObject());  // a double click folds once
        SetOpen(!isOpen_);
        onFold.Raise(isOpen_);
    });
}

void FoldHead::SetOpen(bool open) {
    if (open == isOpen_) return;
    isOpen_ = open;
    engine::Tween::Rotate(arrow_, {0, 0, open ? 0 : kClosed}, 0.1f);
}

}  // namespace braxel
