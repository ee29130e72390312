#include "ui/animation/ui_animated_panel.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/animation/animatable_element.h"

namespace braxel {

using engine::Inactive;

REGISTER_COMPONENT(UIAnimatedPanel);

void UIAnimatedPanel::Initialize() {
    for (const auto& element : GetObject().GetAllInChildren<IAnimatableElement>(Inactive::Include)) {
        element->Initialize(categoryName);
    }
}

void UIAnimatedPanel::OnHide() {
    for (const auto& element : GetObject().GetAllInChildren<IAnimatableElement>(Inactive::Include)) {
        element->Unsubscribe();
    }
}

}  // namespace braxel
