#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "ui/animation/animatable_element.h"
#include "ui/animation/animation_so.h"

namespace braxel {

// Plays choreographies by name on the elements that have made themselves known. Names are compared without
// regard to case.
class AnimationManager : public engine::Component {
public:
    static AnimationManager& Instance();

    static constexpr float kOwnDuration = -1;

    // `onAnimationFinished` always comes, after the animation's duration or the one given here; a missing
    // animation only lasts no time.
    void PlayAnimation(const std::string& animationName, std::function<void()> onAnimationFinished = {},
                       float overrideCallbackDelay = kOwnDuration, bool moveToStartOnPlay = true);
    // Shows one moment of it, from 0 to 1.
    void SetAnimationAt(const std::string& animationName, float animationAt);
    std::vector<std::string> GetAnimationNames() const;

    // The last one that comes with a category and name replaces those before.
    void SubscribeAnimatableElement(IAnimatableElement* element);
    static void UnsubscribeAnimatableElement(IAnimatableElement* element);

    void OnCreate() override;

private:
    static inline engine::Ref<AnimationManager> _instance;

    const AnimationSO* Find(const std::string& animationName);
    template <class Use>
    void EachElement(const AnimationSO& animation, Use use);

    std::vector<std::shared_ptr<const AnimationSO>> animations;
    std::vector<engine::Ref<IAnimatableElement>> _animatableElements;
};

// "In" and "in" name the same animation.
bool IsSameName(const std::string& a, const std::string& b);

}  // namespace braxel
