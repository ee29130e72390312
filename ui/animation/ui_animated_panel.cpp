#include "ui/animation/ui_animated_panel.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(UIAnimatedPanel);

void UIAnimatedPanel::Initialize() {
    elements_ = GetObject().GetAllInChildren<IAnimatableElement>(engine::Inactive::Include);
    for (const auto& element : elements_) element->Initialize(categoryName);
}

void UIAnimatedPanel::OnHide() {
    for (const auto& element : std::exchange(elements_, {})) {
        if (element) element->Unsubscribe();
    }
}

}  // namespace braxel
