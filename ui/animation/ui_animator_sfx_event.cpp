#include "ui/animation/ui_animator_sfx_event.h"

#include "engine/anim/ui_animator.h"
#include "engine/core/clock.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"
#include "ui/animation/animation_manager.h"

namespace braxel {

REGISTER_COMPONENT(UIAnimatorSFXEvent);
REGISTER_COMPONENT(AnimatorSFXEvent);

void UIAnimatorSFXEvent::OnCreate() {
    for (SFXEvent& sound : animatorsSFXs) {
        for (const auto& animator : GetObject().GetAll<engine::UIAnimator>()) {
            if (!IsSameName(animator->Title(), sound.Animator)) continue;
            animator->onStarted.Add(this, [&sound] {
                sound.StartingTime = engine::Clock::Get().GameTime();
                sound.waits = true;
            });
            animator->onStopped.Add(this, [&sound] { sound.waits = false; });
        }
    }
}

void UIAnimatorSFXEvent::OnUpdate() {
    const double now = engine::Clock::Get().GameTime();
    for (SFXEvent& sound : animatorsSFXs) {
        if (!sound.waits || now - sound.StartingTime <= sound.TriggerTime) continue;
        sound.waits = false;
        AudioMgr::Instance().PlayEffect(sound.SFXName);
    }
}

void AnimatorSFXEvent::PlaySFX(std::string sfxName) {
    AudioMgr::Instance().PlayEffect(sfxName);
}

void AnimatorSFXEvent::PlaySFXHalfVolume(std::string sfxName) {
    AudioMgr::Instance().PlayEffect(sfxName, 5, 0.5f);
}

}  // namespace braxel
