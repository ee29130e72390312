#pragma once

#include "engine/anim/animator.h"
#include "engine/anim/particle_system.h"
#include "engine/render/image.h"

namespace braxel {

// The box of a package. When it opens, its lid flies off in a beam of light and comes to rest on the back
// edge.
class PackageAnimation : public engine::Component {
public:
    // `skinLabel` is the look of the package according to "PackageConfig".
    void PlayOpeningAnimation(const std::string& skinLabel);

    void OnShow() override;

private:
    engine::Ref<engine::Animator> packageAnimator = Bind(".");
    engine::Ref<engine::ParticleSystem> confettiPS = Bind("Confetti");
    engine::Ref<engine::Image> light_ = Bind("OwnLight");
    engine::Ref<engine::Image> inside_ = Bind("Inside");
    engine::Ref<engine::Image> left_ = Bind("Left");
    engine::Ref<engine::Image> right_ = Bind("Right");
    engine::Ref<engine::Image> lid_ = Bind("Lid");
    engine::Ref<engine::Image> flyingLid_ = Bind("FlyingLid");
    engine::Ref<engine::Image> restingLid_ = Bind("RestingLid");
    bool isOpened_ = false;
};

}  // namespace braxel
