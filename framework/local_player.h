#pragma once

#include <cstdint>
#include <string>

#include "framework/observable_property.h"

namespace braxel {

enum class TutorialPathType { None, Pvp, Puzzles, Learn };

// The player's data that this layer needs. The layers that own the data and settings write it: after a login,
// after a change of account, and whenever a value changes. Before that there is no player.
struct LocalPlayer {
    static LocalPlayer& Get();

    std::int64_t uid = 0;
    std::string accountName;
    std::string nickName;
    int friendCount = 0;
    TutorialPathType tutorialPath = TutorialPathType::None;
    bool isTutorialActive = false;  // whether a tutorial is running
    int slowRankLevel = 7;
    int fastRankLevel = 7;
    int bossTier = 7;
    int playersOnline = 1432;

    // Whether sound and vibration are on; SettingOption writes these.
    ObservableProperty<bool> isMusicOn{true};
    ObservableProperty<bool> isSFXOn{true};
    ObservableProperty<bool> isVibrationOn{true};
};

}  // namespace braxel
