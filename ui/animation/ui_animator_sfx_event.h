#pragma once

#include <string>

#include "engine/scene/component_types.h"

namespace braxel {

// Plays sounds at given times after a UIAnimator of the same object has started:
//
//     <UIAnimatorSFXEvent><sfx animator="In" name="V2/v2_Star" time="0.2"/></UIAnimatorSFXEvent>
class UIAnimatorSFXEvent : public engine::Component {
public:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct SFXEvent : Fields {
        std::string Animator = Value("animator", "");
        std::string SFXName = Value("name", "");
        float TriggerTime = Value("time", 0.f);
        double StartingTime = 0;
        bool waits = false;
    };

    engine::Records<SFXEvent> animatorsSFXs = List("sfx");
};

// Plays sounds for animation clips.
class AnimatorSFXEvent : public engine::Component {
public:
    void PlaySFX(std::string sfxName);
    void PlaySFXHalfVolume(std::string sfxName);

    static void Describe(engine::Members<AnimatorSFXEvent>& members) {
        members.Operation("PlaySFX", &AnimatorSFXEvent::PlaySFX);
        members.Operation("PlaySFXHalfVolume", &AnimatorSFXEvent::PlaySFXHalfVolume);
    }
};

}  // namespace braxel
