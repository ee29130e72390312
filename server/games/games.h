#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "chess/rules/board_logic.h"
#include "protocol/chess.pb.h"
#include "server/accounts/players.h"
#include "server/storage/database.h"
#include "server/tables.h"

namespace server {

// The opponent who is nobody: the player's device finds its moves.
inline constexpr Uid kBot = -1;

inline bool IsOver(const protodata::GameInfoData& game) {
    return game.outcome() != protodata::NORMAL;
}
// The uid of who has won, or 0.
Uid WinnerOf(const protodata::GameInfoData& game);
inline Uid OpponentOf(const protodata::GameInfoData& game, Uid player) {
    return game.whiteuseruid() == player ? game.blackuseruid() : game.whiteuseruid();
}
inline bool Plays(const protodata::GameInfoData& game, Uid player) {
    return game.whiteuseruid() == player || game.blackuseruid() == player;
}

// All games, each with what its players have done with it.
class Games {
public:
    // A player's side of a game.
    struct Seat {
        bool rewarded = false;
        bool saved = false;
        bool pinned = false;
        bool askedFriend = false;
        std::string title;
        std::int64_t nudged = 0;
    };

    Games(Database& database, const Tables& tables, const Players& players,
          std::function<std::int64_t()> now);

    // A new game between two players, or against the bot. Its clock starts with the first move.
    protodata::GameInfoData Create(Uid white, Uid black, protodata::GameType type, int timeConfig);
    std::optional<protodata::GameInfoData> Find(std::int64_t game) const;
    void Save(const protodata::GameInfoData& game);
    void Remove(std::int64_t game);
    Seat GetSeat(std::int64_t game, Uid player) const;
    void SetSeat(std::int64_t game, Uid player, const Seat& seat);

    // As the player sees them, newest first. A finished game counts as running until its reward was fetched.
    std::vector<protodata::GameInfoData> Running(Uid player) const;
    std::vector<protodata::GameInfoData> Finished(Uid player) const;
    std::vector<protodata::GameInfoData> Saved(Uid player, protodata::SortType order) const;
    protodata::GameInfoData SeenBy(Uid player, protodata::GameInfoData game) const;
    // Games whose side to move has run out of time.
    std::vector<protodata::GameInfoData> Lapsed() const;

    // Games in which a made-up player has thought for long enough.
    std::vector<protodata::GameInfoData> AwaitingMadeUpPlayers() const;

    // Plays a move of the side to move and passes the clock on; ends the game when the rules do. False when
    // the move is not legal.
    bool Play(protodata::GameInfoData& game, const std::string& move) const;
    void End(protodata::GameInfoData& game, protodata::OutcomeType outcome) const;

    static Uid ToMove(const protodata::GameInfoData& game);
    int TotalTime(int timeConfig) const;

private:
    std::vector<protodata::GameInfoData> List(Uid player, const char* condition) const;
    std::int64_t ReplyTime(const protodata::GameInfoData& game) const;

    Database& database_;
    const Tables& tables_;
    const Players& players_;
    std::function<std::int64_t()> now_;
};

}  // namespace server
