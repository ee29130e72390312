#pragma once

#include "engine/anim/particle_system.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"

namespace braxel {

// The bar above the map, with the stars that count towards the next package.
class AcademyMapBountyStarsManager : public engine::Component {
public:
    void Set(int normalStars, int subStars);

    // Hides the latest star until its unlock animation.
    void HideCurrentStar();
    engine::Routine PlayStarAnimationCo();

    void OnStart() override;

private:
    std::size_t Newest() const;

    engine::Refs<engine::Object> starImages = BindAll("starImages");
    engine::Refs<engine::ParticleSystem> starParticles = BindAll("starParticles");
    engine::Ref<engine::Button> rewardsButton = Bind("rewardsButton");
    engine::Ref<engine::Button> rewardsEmptyButton = Bind("rewardsEmptyButton");
    engine::Ref<engine::Button> bar_ = Bind("bar");
};

}  // namespace braxel
