#pragma once

#include <string>

#include "engine/core/event.h"
#include "framework/observable_property.h"

namespace braxel {

// A setting with an on/off switch, stored on this device under the player's id after every change.
class SettingOption : public engine::Tracked {
public:
    // The value for the current player. It is off until somebody has signed in. Sound and vibration use
    // LocalPlayer, where they are on until then.
    ObservableProperty<bool>& IsOn();
    // Loads the value of the current player.
    void Load();

protected:
    // `mirror` passes the value to the layers below.
    explicit SettingOption(std::string name, bool isOnAtFirst = true,
                           ObservableProperty<bool>* mirror = nullptr);

private:
    void OnValueChange();

    std::string m_SettingName;
    bool isOnAtFirst_;
    ObservableProperty<bool>* mirror_;
    ObservableProperty<bool> m_IsOn;
};

struct VibrationSetting : SettingOption {
    VibrationSetting();
};
struct SFXSetting : SettingOption {
    SFXSetting();
};
struct MusicSetting : SettingOption {
    MusicSetting();
};
struct RewardNotificationSetting : SettingOption {
    RewardNotificationSetting() : SettingOption("LocalNotificationSetting") {}
};
struct ShowHandSetting : SettingOption {
    ShowHandSetting() : SettingOption("ShowHandSetting", false) {}
};
struct ShowOpponentHandSetting : SettingOption {
    ShowOpponentHandSetting() : SettingOption("ShowOpponentHandSetting") {}
};

}  // namespace braxel
