#pragma once

#include "chess/records/game_repository.h"
#include "framework/singleton.h"

namespace braxel {

// Finished games, the latest first.
class FinishedGames : public IGameRepository {
public:
    // Adds a game that has just ended.
    void Save(GamePtr entity) override;
    std::vector<std::int64_t> GetGameList() const override;

protected:
    void Fill(const Records& records, std::int64_t ownerUID);
};

// The player's own finished games. A game is added when its reward arrives.
class HistoryGameRepository : public VuvuSingleton<HistoryGameRepository>, public FinishedGames {
public:
    void Init(const protodata::S2C_33_get_game_history& games);
};

// The finished games of the player whose profile was opened last, seen from that player's side.
class ProfileHistoryGameRepository : public VuvuSingleton<ProfileHistoryGameRepository>,
                                     public FinishedGames {
public:
    void Init(std::int64_t uid, std::function<void()> onInit = {});

private:
    std::int64_t m_PlayerUID = 0;
};

}  // namespace braxel
