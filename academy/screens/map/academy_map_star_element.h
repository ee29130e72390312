#pragma once

#include "engine/anim/particle_system.h"
#include "engine/scene/object.h"

namespace braxel {

// The star of a chapter: a prize that still lies there, or the print that it has left.
class AcademyMapStarElement : public engine::Component {
public:
    void Set(bool empty);
    engine::Routine PlayStarAnimationCo();  // it is won

private:
    engine::Ref<engine::Object> starEmptyGO = Bind("starEmptyGO");
    engine::Ref<engine::Object> starFilledGO = Bind("starFilledGO");
    engine::Ref<engine::ParticleSystem> starParticles = Bind("starParticles");
};

}  // namespace braxel
