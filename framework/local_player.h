#pragma once

#include <cstdint>
#include <string>

#include "framework/observable_property.h"

namespace braxel {

enum class TutorialPathType { None, Pvp, Puzzles, Learn };

// What this layer needs to know of the player. The layers that own the player's data and settings write it:
// when the login data has arrived, after a change of account, and whenever a value changes. Until then
// nobody is known.
struct LocalPlayer {
    static LocalPlayer& Get();

    std::int64_t uid = 0;
    std::string accountName;
    std::string nickName;
    int friendCount = 0;
    TutorialPathType tutorialPath = TutorialPathType::None;
    bool isTutorialActive = false;  // its steps lead the player now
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
