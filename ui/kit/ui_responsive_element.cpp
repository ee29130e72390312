#include "ui/kit/ui_responsive_element.h"

#include <algorithm>
#include <cmath>

#include "engine/app/screen.h"
#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace braxel {

using engine::Screen;

REGISTER_COMPONENT(UIResponsiveElement);

bool UIResponsiveElement::RatioReferenceConfig::Fits(float ratio) const {
    return std::ranges::any_of(ratioReferences,
                               [&](float reference) { return std::abs(ratio - reference) < 0.04f; });
}

void UIResponsiveElement::OnCreate() {
    _startingScale = GetTransform().LocalScale();
    Screen::Get().onResized.Add(this, &UIResponsiveElement::OnResolutionChanged);
    OnResolutionChanged();
}

void UIResponsiveElement::OnResolutionChanged() {
    const Screen& screen = Screen::Get();
    if (ratioReferenceConfigs.empty()) {
        constexpr float kReferenceHeight = 1920;
        const float factor = screen.Height() / kReferenceHeight;
        const auto scaled = [&](float side) { return std::clamp(factor * side, minimumScale, maximumScale); };
        SetScale({scaled(_startingScale.x), scaled(_startingScale.y), 1});
        return;
    }
    const float ratio = screen.Height() / Screen::kWidth;
    const auto rule =
        std::ranges::find_if(ratioReferenceConfigs, [&](const auto& r) { return r.Fits(ratio); });
    const RatioReferenceConfig* fitting = rule == ratioReferenceConfigs.end() ? nullptr : &*rule;
    if (fitting == applied_) return;
    Restore();
    if (fitting) Apply(*fitting);
    applied_ = fitting;
}

void UIResponsiveElement::Apply(const RatioReferenceConfig& rule) {
    before_ = {GetTransform().LocalScale(), GetRect().SizeDelta(), GetRect().AnchoredPosition()};
    if (rule.scale > 0) SetScale(engine::Vec3(rule.scale));
    if (!rule.size.empty()) {
        engine::Vec2 size;
        engine::FromText(rule.size, size);
        GetRect().SetSizeDelta(size);
    }
    if (rule.anchoredPosition.empty()) return;
    engine::Vec2 position;
    engine::FromText(rule.anchoredPosition, position);
    engine::log::Debug("#UIResponsiveElement# Resolution changed, new position: {}", rule.anchoredPosition);
    GetRect().SetAnchoredPosition(position);
}

// Only restores the values that the rule has changed, since others may have been animated.
void UIResponsiveElement::Restore() {
    if (!applied_) return;
    if (applied_->scale > 0) SetScale(before_.scale);
    if (!applied_->size.empty()) GetRect().SetSizeDelta(before_.size);
    if (!applied_->anchoredPosition.empty()) GetRect().SetAnchoredPosition(before_.anchoredPosition);
}

void UIResponsiveElement::SetScale(engine::Vec3 scale) {
    engine::log::Debug("#UIResponsiveElement# Resolution changed, new scale: {}", scale.x);
    GetTransform().SetLocalScale(scale);
}

}  // namespace braxel
