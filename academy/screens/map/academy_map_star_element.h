#pragma once

#include "engine/anim/particle_system.h"
#include "engine/scene/object.h"

namespace braxel {

// The star of a chapter: either the star itself, or an empty outline after it was earned.
class AcademyMapStarElement : public engine::Component {
public:
    void Set(bool empty);
    engine::Routine PlayStarAnimationCo();  // after it was earned

private:
    engine::Ref<engine::Object> starEmptyGO = Bind("starEmptyGO");
    engine::Ref<engine::Object> starFilledGO = Bind("starFilledGO");
    engine::Ref<engine::ParticleSystem> starParticles = Bind("starParticles");
};

}  // namespace braxel
