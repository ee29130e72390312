#include "ui/animation/animation_manager.h"

#include <strings.h>

#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

using engine::Ref;

REGISTER_COMPONENT(AnimationManager);

bool IsSameName(const std::string& a, const std::string& b) {
    return strcasecmp(a.c_str(), b.c_str()) == 0;
}

AnimationManager& AnimationManager::Instance() {
    if (!_instance) {
        engine::Object& object = engine::Object::Create("AnimationManager");
        object.KeepAcrossScenes();
        _instance = &object.Add<AnimationManager>();
    }
    return *_instance;
}

void AnimationManager::OnCreate() {
    animations = engine::Resources::Get().LoadAll<AnimationSO>("Animations");
}

const AnimationSO* AnimationManager::Find(const std::string& animationName) {
    for (const auto& animation : animations) {
        if (IsSameName(animation->animationName, animationName)) return animation.get();
    }
    engine::log::Write(
        engine::log::Level::Error,
        "#AnimationManager# Couldn't find animation with name '" + animationName + "' for AnimationManager!",
        this);
    return nullptr;
}

template <class Use>
void AnimationManager::EachElement(const AnimationSO& animation, Use use) {
    for (const auto& step : animation.animationElements) {
        const auto found = std::ranges::find_if(_animatableElements, [&](const auto& element) {
            return element && IsSameName(element->CategoryName(), step.CategoryName) &&
                   IsSameName(element->ElementName(), step.ElementName);
        });
        if (found != _animatableElements.end()) {
            // Playing may activate elements, which changes the list.
            const Ref<IAnimatableElement> element = *found;
            use(*element, step);
            continue;
        }
        engine::log::Write(
            engine::log::Level::Error,
            fmt::format("#AnimationManager# Couldn't find AnimatableElement with category '{}' and with "
                        "element '{}' for animation '{}'",
                        step.CategoryName, step.ElementName, animation.animationName),
            this);
    }
}

void AnimationManager::PlayAnimation(const std::string& animationName,
                                     std::function<void()> onAnimationFinished, float overrideCallbackDelay,
                                     bool moveToStartOnPlay) {
    engine::log::Info("#AnimationManager# Playing animation {}", animationName);
    const AnimationSO* animation = Find(animationName);
    if (animation) {
        EachElement(*animation, [&](IAnimatableElement& element, const AnimationSO::AnimationElement& step) {
            element.PlayAnimation(step.AnimationName, step.delay, moveToStartOnPlay);
        });
    }
    if (!onAnimationFinished) return;
    const float duration = animation ? animation->animationDuration : 0;
    const float wait = overrideCallbackDelay == kOwnDuration ? duration : overrideCallbackDelay;
    StartRoutine([wait, finished = std::move(onAnimationFinished)]() -> engine::Routine {
        co_await engine::Seconds{wait};
        finished();
    });
}

void AnimationManager::SetAnimationAt(const std::string& animationName, float animationAt) {
    const AnimationSO* animation = Find(animationName);
    if (!animation) return;
    EachElement(*animation, [&](IAnimatableElement& element, const AnimationSO::AnimationElement& step) {
        element.SetElementAnimationAt(step.AnimationName, animationAt);
    });
}

std::vector<std::string> AnimationManager::GetAnimationNames() const {
    std::vector<std::string> names;
    for (const auto& animation : animations) names.push_back(animation->animationName);
    return names;
}

void AnimationManager::SubscribeAnimatableElement(IAnimatableElement* element) {
    const std::string& category = element->CategoryName();
    const std::string& name = element->ElementName();
    const auto replaced = std::erase_if(_animatableElements, [&](const auto& other) {
        return !other ||
               (IsSameName(other->CategoryName(), category) && IsSameName(other->ElementName(), name));
    });
    if (replaced > 0) {
        engine::log::Debug("#AnimationManager# Element {} with category {} already subscribed", name,
                           category);
    }
    engine::log::Debug("#AnimationManager# Subscribing: {}/{}", category, name);
    _animatableElements.push_back(element);
}

void AnimationManager::UnsubscribeAnimatableElement(IAnimatableElement* element) {
    engine::log::Debug("#AnimationManager# Unsubscribing: {}/{}", element->CategoryName(),
                       element->ElementName());
    if (_instance) std::erase(_instance->_animatableElements, Ref<IAnimatableElement>(element));
}

}  // namespace braxel
