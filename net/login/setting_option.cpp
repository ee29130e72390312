#include "net/login/setting_option.h"

#include <fmt/format.h>

#include "engine/data/preferences.h"
#include "framework/local_player.h"

namespace braxel {
namespace {

std::string Key(const std::string& name) {
    return fmt::format("{}_{}", LocalPlayer::Get().uid, name);
}

}  // namespace

SettingOption::SettingOption(std::string name, bool isOnAtFirst, ObservableProperty<bool>* mirror)
    : m_SettingName(std::move(name)), isOnAtFirst_(isOnAtFirst), mirror_(mirror) {
    Load();
    m_IsOn.ValueChanged.Add(this, &SettingOption::OnValueChange);
}

ObservableProperty<bool>& SettingOption::IsOn() {
    Load();
    return m_IsOn;
}

void SettingOption::Load() {
    if (LocalPlayer::Get().uid == 0) return;
    m_IsOn.SetValue(engine::Preferences::Get().GetInt(Key(m_SettingName), isOnAtFirst_) != 0);
    if (mirror_) mirror_->SetValue(m_IsOn);
}

void SettingOption::OnValueChange() {
    if (LocalPlayer::Get().uid == 0) return;
    engine::Preferences::Get().SetInt(Key(m_SettingName), m_IsOn);
    if (mirror_) mirror_->SetValue(m_IsOn);
}

VibrationSetting::VibrationSetting()
    : SettingOption("VibrationSetting", true, &LocalPlayer::Get().isVibrationOn) {}
SFXSetting::SFXSetting() : SettingOption("SFXSetting", true, &LocalPlayer::Get().isSFXOn) {}
MusicSetting::MusicSetting() : SettingOption("MusicSetting", true, &LocalPlayer::Get().isMusicOn) {}

}  // namespace braxel
