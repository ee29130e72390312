#include "ui/animation/ui_animated_element.h"

#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/animation/animation_manager.h"

namespace braxel {

using engine::Ref;
using engine::UIAnimator;

REGISTER_COMPONENT(UIAnimatedElement);

std::vector<std::string> UIAnimatedElement::GetAnimationNames() const {
    std::vector<std::string> names;
    for (const auto& animator : GetObject().GetAll<UIAnimator>()) names.push_back(animator->Title());
    return names;
}

Ref<UIAnimator> UIAnimatedElement::Find(const std::string& animatorName) {
    for (const auto& animator : GetObject().GetAll<UIAnimator>()) {
        if (IsSameName(animator->Title(), animatorName)) return animator;
    }
    engine::log::Write(engine::log::Level::Error,
                       "Couldn't find animator with name '" + animatorName + "' for UIAnimatedElement!",
                       this);
    return {};
}

bool UIAnimatedElement::PlayAnimation(const std::string& animatorName, float delay, bool moveToStartOnPlay) {
    engine::log::Debug("#UIAnimatedElement# Trying to play Animation {}/{}/{}", CategoryName(), elementName,
                       animatorName);
    if (!GetObject().IsActive()) {
        if (ignoreIfDisabled) return false;
        GetObject().SetActive(true);
    }
    const Ref<UIAnimator> animator = Find(animatorName);
    if (!animator) return false;
    engine::log::Debug("#UIAnimatedElement# Playing animation: {}/{}/{}", CategoryName(), elementName,
                       animatorName);
    if (moveToStartOnPlay) animator->ResetToStart();
    if (delay == 0) {
        Start(*animator);
    } else {
        // Starts in the routine's ending, which also runs if the object is hidden during the delay. Otherwise
        // the object would stay at the first frame, often at scale 0.
        StartRoutine([delay]() -> engine::Routine { co_await engine::Seconds{delay}; },
                     [this, animator] { Start(*animator); });
    }
    return true;
}

void UIAnimatedElement::Start(UIAnimator& animator) {
    OnAnimationStart.Raise();
    finished_.Disconnect();
    finished_ = animator.onFinished.Add(this, [this] {
        finished_.Disconnect();
        OnAnimationFinish.Raise();
    });
    animator.Play();
}

bool UIAnimatedElement::SetElementAnimationAt(const std::string& animatorName, float animationAt) {
    const Ref<UIAnimator> animator = Find(animatorName);
    if (animator) animator->PlayFromTo(animationAt, animationAt);
    return static_cast<bool>(animator);
}

void UIAnimatedElement::ResetToStartingAnimationState(const std::string& animatorName) {
    if (const Ref<UIAnimator> animator = Find(animatorName)) animator->ResetToStart();
}

}  // namespace braxel
