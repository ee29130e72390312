#pragma once

#include "engine/anim/animator.h"
#include "ui/animation/animatable_element.h"

namespace braxel {

// Plays states of an Animator. `animationNames` lists their exact names.
class UIAnimatorElement : public engine::Component, public IAnimatableElement {
public:
    void Initialize(const std::string& categoryName) override;
    const std::string& ElementName() const override { return elementName; }
    bool ExcludeFromAnimationManager() const override { return excludeFromAnimationManager; }
    std::vector<std::string> GetAnimationNames() const override { return animationNames; }
    bool PlayAnimation(const std::string& animationName, float delay = 0,
                       bool moveToStartOnPlay = true) override;
    bool SetElementAnimationAt(const std::string& animationName, float animationAt) override;

    void OnStart() override;
    void OnDestroy() override { Unsubscribe(); }

private:
    void Switch(int state);

    engine::Ref<engine::Animator> animator = Bind("animator");
    std::string elementName = Value("elementName", "");
    std::vector<std::string> animationNames = Value("animationNames", std::vector<std::string>());
    bool excludeFromAnimationManager = Value("excludeFromAnimationManager", false);
    bool playOnStart = Value("playOnStart", false);
    int _currentAnimationId = 0;
    bool _initialized = false;
};

}  // namespace braxel
