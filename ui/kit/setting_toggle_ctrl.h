#pragma once

#include <functional>

#include "engine/render/image.h"

namespace braxel {

// A sliding switch.
class SettingToggleCtrl : public engine::Component {
public:
    std::function<void(bool)> m_OnToggleValueChange;  // called after a tap, but not after SetToggle

    void Init(bool isOn);
    void SetToggle(bool isOn);  // without animation or callback
    bool IsOn() const { return m_IsOn; }

    bool Interactable() const { return m_Interactable; }
    void SetInteractable(bool interactable);  // if not, it has no background

private:
    void OnClick();

    engine::Ref<engine::Image> m_ToggleOnBack = Bind("m_ToggleOnBack");
    engine::Ref<engine::Image> m_Toggle = Bind("m_Toggle");
    engine::Color m_ToggleOnColor = Value("m_ToggleOnColor", engine::Color(34, 38, 43, 255) / 255.f);
    engine::Color m_ToggleOffColor = Value("m_ToggleOffColor", engine::Color(73, 71, 68, 255) / 255.f);
    engine::Vec2 m_OnPosition = Value("m_OnPosition", engine::Vec2(27.4f, 0));
    engine::Vec2 m_OffPosition = Value("m_OffPosition", engine::Vec2(-24.7f, 0));
    bool m_Interactable = true;
    bool m_IsOn = false;
    bool listens_ = false;
};

}  // namespace braxel
