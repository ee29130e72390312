#pragma once

#include "ui/animation/ui_animator_element.h"

namespace braxel {

// The padlock on a part of the lobby that is still locked.
class LockedAreaCtrl : public engine::Component {
public:
    void PlayLockAnimation() { lockAnimator->PlayAnimation("In"); }

    void OnStart() override;

private:
    engine::Ref<UIAnimatorElement> lockAnimator = Bind("lockAnimator");
};

}  // namespace braxel
