#include "ui/kit/ui_image_blur_mgr.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(UIImageBlurCtrl);

namespace {

void Blur(engine::Ref<UIImageBlurCtrl> ctrl) {
    if (!ctrl) return;
    const auto material = UILoad::GetUIBlurMaterial();
    if (!material) return;
    const int blend = engine::Material::PropertyId("_Blend");
    material->SetFloat(blend, 1);
    ctrl->m_MainImage->SetMaterial(material);
    engine::Tween::MaterialFloat(ctrl, material, blend, 0.666f, 0.5f);
}

void Clear(engine::Ref<UIImageBlurCtrl> ctrl) {
    if (ctrl) ctrl->m_MainImage->SetMaterial(nullptr);
}

}  // namespace

void UIImageBlurMgr::ShowBlur(UIImageBlurCtrl& ctrl) {
    if (m_Stack.empty() || m_Stack.back().first != ctrl.m_Key) {
        if (!m_Stack.empty()) std::ranges::for_each(m_Stack.back().second, Clear);
        m_Stack.push_back({ctrl.m_Key, {}});
    }
    m_Stack.back().second.push_back(&ctrl);
    Blur(&ctrl);
}

void UIImageBlurMgr::HideBlur(UIImageBlurCtrl& ctrl) {
    if (m_Stack.empty()) return;
    Clear(&ctrl);
    auto& shown = m_Stack.back().second;
    std::erase_if(shown, [&](const auto& other) { return !other || other.Get() == &ctrl; });
    if (!shown.empty()) return;
    m_Stack.pop_back();
    if (!m_Stack.empty()) std::ranges::for_each(m_Stack.back().second, Blur);
}

}  // namespace braxel
