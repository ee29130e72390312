#include "academy/screens/map/academy_map_bounty_stars_manager.h"

#include <algorithm>

#include "academy/map/academy_repository.h"
#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/audio/handheld_mgr.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

void AcademyMapBountyStarsManager::OnStart() {
    for (const auto& button : {rewardsButton, rewardsEmptyButton, bar_}) {
        button->onClick.Add(this, [] { PanelMgr::Instance().OpenPanel("AcademyPackagePanel"); });
    }
}

void AcademyMapBountyStarsManager::Set(int normalStars, int subStars) {
    const auto count = static_cast<std::size_t>(std::max({normalStars, subStars, 0}));
    for (std::size_t i = 0; i < starImages.size(); ++i) starImages[i]->SetActive(i < count);
    const bool isFull = count >= starImages.size();
    rewardsButton->GetObject().SetActive(isFull);
    rewardsEmptyButton->GetObject().SetActive(!isFull);
}

std::size_t AcademyMapBountyStarsManager::Newest() const {
    const AcademyPtr& state = AcademyRepository::Instance().AcademyEntity;
    const int last = static_cast<int>(starImages.size()) - 1;
    return static_cast<std::size_t>(std::clamp((state ? state->MapPackageStar : 0) - 1, 0, last));
}

void AcademyMapBountyStarsManager::HideCurrentStar() {
    starImages[Newest()]->SetActive(false);
}

engine::Routine AcademyMapBountyStarsManager::PlayStarAnimationCo() {
    engine::Tween::ShakePosition(this, 0.2f, {.strength = {25, 25, 0}, .vibrato = 50});
    HandheldMgr::VibrateSuccess();
    const std::size_t star = Newest();
    starImages[star]->SetActive(false);
    starParticles[star]->Play();
    co_await engine::Seconds(0.2f);
    starImages[star]->SetActive(true);
}

REGISTER_COMPONENT(AcademyMapBountyStarsManager);

}  // namespace braxel
