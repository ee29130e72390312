#include "ui/kit/button_effects.h"

#include <array>

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"
#include "framework/audio/handheld_mgr.h"
#include "ui/kit/pointer_trigger_listener.h"

namespace braxel {

using engine::PointerEvent;

REGISTER_COMPONENT(ButtonClickEffectCtrl);
REGISTER_COMPONENT(ButtonFeedbackUtility);
REGISTER_COMPONENT(ButtonScaleEx);
REGISTER_COMPONENT(SwipSpriteButton);
REGISTER_COMPONENT(UISlotButton);

namespace {

// Buttons that are disabled or have no effect don't react.
bool TakesTaps(const engine::Object& object) {
    const auto button = object.Get<engine::Button>();
    return !button || (button->IsInteractable() && button->Answers());
}

}  // namespace

void FromText(std::string_view text, VibrationType& type) {
    engine::ReadChoice(text, {"None", "Selection", "Success", "Heavy"}, type);
}

void Vibrate(VibrationType type) {
    if (type == VibrationType::Selection) HandheldMgr::VibrateSelection();
    if (type == VibrationType::Success) HandheldMgr::VibrateSuccess();
    if (type == VibrationType::Heavy) HandheldMgr::VibrateHeavey();
}

void FromText(std::string_view text, ButtonClickEffectCtrl::EffectType& type) {
    engine::ReadChoice(
        text, {"SmallButton", "BigButton", "ItemButton", "Switch", "SwitchTab", "Toggle", "Expand"}, type);
}

void ButtonClickEffectCtrl::OnCreate() {
    PointerTriggerListener::Get(GetObject()).onUp.Add(this, [this](PointerEvent&) { Play(); });
}

void ButtonClickEffectCtrl::Play() const {
    if (!TakesTaps(GetObject())) return;
    constexpr std::array<const char*, 7> kSounds{
        "V3/v3_Small_Buttons", "V2/v2_Buttons_Big", "V2/v2_Buttons_Item",  "V2/v2_5_Switches",
        "V3/v3_Small_Buttons", "big_toggle_click",  "V2/v2_Buttons_Expand"};
    AudioMgr::Instance().PlayEffect(overrideSFXName.empty() ? kSounds[static_cast<std::size_t>(buttonType)]
                                                            : overrideSFXName);
    Vibrate(vibrationType);
}

void ButtonFeedbackUtility::OnStart() {
    GetObject().Get<engine::Button>()->onClick.Add(this, [this] {
        AudioMgr::Instance().PlayEffect(sound_);
        Vibrate(vibrationType);
    });
}

void ButtonScaleEx::OnPointerDown(PointerEvent&) {
    if (!TakesTaps(GetObject())) return;
    if (!ownPivot_) {
        ownPivot_ = GetRect().Pivot();
        MovePivot({0.5f, 0.5f});
    }
    engine::Tween::Scale(this, m_ZoomSize, 0.1f);
}

void ButtonScaleEx::OnPointerUp(PointerEvent&) {
    engine::Tween::Scale(this, 1, 0.1f).OnComplete(this, [this] {
        if (ownPivot_) MovePivot(*std::exchange(ownPivot_, {}));
    });
}

void ButtonScaleEx::MovePivot(engine::Vec2 pivot) {
    engine::Rect& rect = GetRect();
    const engine::Vec2 way = (pivot - rect.Pivot()) * rect.SizeDelta();
    rect.SetPivot(pivot);
    rect.SetAnchoredPosition(rect.AnchoredPosition() + way);
}

void SwipSpriteButton::OnCreate() {
    Show(false);
    PointerTriggerListener& listener = PointerTriggerListener::Get(GetObject());
    listener.onDown.Add(this, [this](PointerEvent&) {
        if (Interactable) Show(true);
    });
    listener.onUp.Add(this, [this](PointerEvent&) {
        if (Interactable) Show(false);
    });
    listener.onClick.Add(this, [this](PointerEvent&) { Press(); });
}

void SwipSpriteButton::Show(bool pressed) {
    m_OriginImage->SetColor(pressed ? engine::Color(0) : engine::kWhite);
    m_SwipImage->SetColor(pressed ? engine::kWhite : engine::Color(0));
}

void SwipSpriteButton::Press() {
    if (Interactable) onClick.Raise();
}

void UISlotButton::OnPointerDown(PointerEvent&) {
    contentRT->SetLocalPosition({contentRT->LocalPosition().x, pressedOffset, 0});
}

void UISlotButton::OnPointerUp(PointerEvent&) {
    contentRT->SetLocalPosition({contentRT->LocalPosition().x, 0, 0});
}

}  // namespace braxel
