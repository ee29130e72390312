#include "academy/screens/tutorial/tutorial_highlight.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {
namespace {

void Cover(engine::Image& image, const engine::Area& area, float more, float corner) {
    image.GetRect().SetAnchoredPosition(area.Center());
    image.GetRect().SetSize(area.Size() + engine::Vec2(2 * more));
    image.SetRadius(corner + more);
}

}  // namespace

void TutorialHighlight::Show(std::optional<engine::Area> window, float darkAmount, float corner) {
    constexpr float kOutline = 6, kFade = 0.5f;
    highlightMaskImage->GetObject().SetActive(window.has_value());
    outline_->GetObject().SetActive(window.has_value());
    if (window) {
        Cover(*highlightMaskImage, *window, 0, corner);
        Cover(*outline_, *window, kOutline, corner);
    }
    highlightGO->GetObject().SetActive(darkAmount > 0);
    if (std::exchange(m_DarkAmount, darkAmount) == darkAmount) return;
    const auto& material = highlightGO->OwnMaterial();
    material->SetFloat("_DarkAmount", darkAmount);
    material->SetFloat("_EffectAmount", 0);
    _fadingTween.Kill();
    _fadingTween = engine::Tween::MaterialFloat(this, material, engine::Material::PropertyId("_EffectAmount"),
                                                darkAmount, kFade);
}

void TutorialHighlight::Hide() {
    m_DarkAmount = 0;
    for (const auto& part : {highlightMaskImage, highlightGO, outline_}) part->GetObject().SetActive(false);
}

REGISTER_COMPONENT(TutorialHighlight);

}  // namespace braxel
