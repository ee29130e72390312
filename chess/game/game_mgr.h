#pragma once

#include <cstdint>

#include "framework/singleton.h"

namespace braxel {

// From where a game screen is opened.
enum class GameLive {
    Playing,
    History,
    Save,
    MyProfilePin,
    PublicProfilePin,
    PublicProfileHistory,
    Squad,
    DailySearch
};

// The way from the lobby to the boards.
class GameMgr : public VuvuSingleton<GameMgr> {
public:
    // There are no boards to enter yet: these write a line to the log and leave the player in the lobby.
    void EnterGame(std::int64_t uid, GameLive live);
    void EnterPuzzle();
};

}  // namespace braxel
