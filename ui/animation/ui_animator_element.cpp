#include "ui/animation/ui_animator_element.h"

#include <algorithm>

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

using engine::Animator;

REGISTER_COMPONENT(UIAnimatorElement);

void UIAnimatorElement::Initialize(const std::string& categoryName) {
    IAnimatableElement::Initialize(categoryName);
    _initialized = true;
}

void UIAnimatorElement::OnStart() {
    if (playOnStart && !animationNames.empty()) PlayAnimation(animationNames.front());
}

void UIAnimatorElement::Switch(int state) {
    if (_currentAnimationId != state) animator->Play(state);
    _currentAnimationId = state;
    animator->speed = 1;
}

bool UIAnimatorElement::PlayAnimation(const std::string& animationName, float delay, bool moveToStartOnPlay) {
    if (!_initialized) Initialize({});
    if (std::ranges::find(animationNames, animationName) == animationNames.end()) return false;
    const int state = Animator::Id(animationName);
    if (moveToStartOnPlay) SetElementAnimationAt(animationName, 0);
    if (delay == 0) {
        Switch(state);
    } else if (GetObject().IsActiveInHierarchy()) {
        if (_currentAnimationId == state) animator->speed = 0;
        // Starts in the routine's ending, which also runs if the object is hidden during the delay. Otherwise
        // the object would stay at the first frame, which often shows nothing.
        StartRoutine([delay]() -> engine::Routine { co_await engine::Seconds{delay}; },
                     [this, state] { Switch(state); });
    }
    return true;
}

bool UIAnimatorElement::SetElementAnimationAt(const std::string& animationName, float animationAt) {
    if (std::ranges::find(animationNames, animationName) == animationNames.end()) return false;
    _currentAnimationId = Animator::Id(animationName);
    animator->Play(_currentAnimationId, 0, animationAt);
    animator->speed = 0;
    return true;
}

}  // namespace braxel
