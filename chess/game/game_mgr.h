#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "chess/game/game_play.h"
#include "engine/core/event.h"
#include "framework/singleton.h"

namespace braxel {

// The place from which a game screen is opened.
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

// Navigates from the lobby to the boards and back.
class GameMgr : public VuvuSingleton<GameMgr> {
public:
    // Shows a message and stays on the screen if there is no such game.
    void EnterGame(std::int64_t uid, GameLive live);
    static GamePtr FindGame(std::int64_t uid, GameLive live);
    void EnterSearchGame();
    // Closes the lobby and starts matchmaking, or a game against the boss.
    void SearchOpponent(protodata::GameType mode);
    void EnterPuzzle();  // opens the player's current stage of the boss ladder
    void EnterPuzzle(int tier, int stage, int puzzle);
    void EnterPuzzleQuest(std::int64_t questID);
    void EnterAcademy(const std::string& path);  // `path` is a lesson's file
    void EnterAcademy(int cid);
    void EnterSectionPractice(const std::string& sectionID);
    void LeaveGame();

    static inline engine::Event<> OnEnteringGame;

    // The running game of a scene with a board; null in the lobby.
    GamePlay* Service() const { return service_.get(); }
    IGame& Game() const;  // throws if there is none
    // Returns whether this game of the server is on the screen.
    bool IsActive(std::int64_t gameID) const;
    // Returns the record of this game if it is on the screen. From another player's profile or a chat, that
    // is a record of its own, in which the two sides may be the other way round.
    GamePtr ShownRecord(std::int64_t gameID) const;

    // Called by the scenes with boards when they begin and end.
    void SetService(std::unique_ptr<GamePlay> play);
    void DisposeGame();

private:
    std::unique_ptr<GamePlay> service_;
};

}  // namespace braxel
