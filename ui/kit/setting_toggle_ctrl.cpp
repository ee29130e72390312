#include "ui/kit/setting_toggle_ctrl.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/input_router.h"
#include "framework/audio/audio_mgr.h"
#include "framework/audio/handheld_mgr.h"
#include "ui/kit/pointer_trigger_listener.h"

namespace braxel {

using engine::Tween;

REGISTER_COMPONENT(SettingToggleCtrl);

void SettingToggleCtrl::Init(bool isOn) {
    SetToggle(isOn);
    if (std::exchange(listens_, true)) return;
    PointerTriggerListener::Get(m_ToggleOnBack->GetObject()).onClick.Add(this, [this](engine::PointerEvent&) {
        OnClick();
    });
}

void SettingToggleCtrl::SetToggle(bool isOn) {
    Tween::CompleteSilentlyOn(m_ToggleOnBack);
    Tween::CompleteSilentlyOn(m_Toggle);
    m_IsOn = isOn;
    m_ToggleOnBack->SetColor(isOn ? engine::kWhite : engine::Color(0));
    m_Toggle->SetColor(isOn ? m_ToggleOnColor : m_ToggleOffColor);
    m_Toggle->GetRect().SetAnchoredPosition(isOn ? m_OnPosition : m_OffPosition);
}

void SettingToggleCtrl::OnClick() {
    constexpr float kSeconds = 0.1f;
    engine::InputRouter::Get().ForgetPress(GetObject());  // a double click switches once
    m_IsOn = !m_IsOn;
    Tween::Tint(m_ToggleOnBack, m_IsOn ? engine::kWhite : engine::Color(0), kSeconds);
    Tween::Tint(m_Toggle, m_IsOn ? m_ToggleOnColor : m_ToggleOffColor, kSeconds);
    Tween::MoveAnchored(m_Toggle, m_IsOn ? m_OnPosition : m_OffPosition, kSeconds);
    AudioMgr::Instance().PlayEffect("big_toggle_click");
    HandheldMgr::VibrateSuccess();
    if (const auto changed = m_OnToggleValueChange) changed(m_IsOn);
}

void SettingToggleCtrl::SetInteractable(bool interactable) {
    m_Interactable = interactable;
    m_ToggleOnBack->GetObject().SetActive(interactable);
}

}  // namespace braxel
