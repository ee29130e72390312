#include "academy/screens/map/academy_map_star_element.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/audio/handheld_mgr.h"

namespace braxel {

void AcademyMapStarElement::Set(bool empty) {
    starEmptyGO->SetActive(empty);
    starFilledGO->SetActive(!empty);
}

engine::Routine AcademyMapStarElement::PlayStarAnimationCo() {
    engine::Tween::ShakePosition(this, 0.2f, {.strength = {25, 25, 0}, .vibrato = 50});
    HandheldMgr::VibrateSuccess();
    starEmptyGO->SetActive(true);
    starFilledGO->SetActive(true);
    starParticles->Play();
    co_await engine::Seconds(0.2f);
    starFilledGO->SetActive(false);
}

REGISTER_COMPONENT(AcademyMapStarElement);

}  // namespace braxel
