// The games that a new player finds: some to go on with, some to look back at.
#include <fmt/format.h>

#include "chess/rules/pgn_loader.h"
#include "protocol/chess.pb.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr std::int64_t kDay = 24 * 3600;

// Nothing when a real player has taken the opponent's name.
std::optional<GameInfoData> Start(World& world, Uid player, const nlohmann::json& row, GameType type) {
    const std::string opponent = row.at("opponent");
    const Uid other = type == BOSS       ? world.players.Boss(kFirstBossTier)
                      : type == FRIENDAI ? kBot
                                         : world.players.MadeUp(opponent);
    if (other == 0) return std::nullopt;
    const bool white = row.at("white");
    GameInfoData game =
        world.games.Create(white ? player : other, white ? other : player, type, row.at("time_config"));
    for (const std::string& move : braxel::PGNLoader::SplitMovetext(row.at("moves").get<std::string>())) {
        if (!world.games.Play(game, move))
            throw std::runtime_error(fmt::format("the game against {} cannot go on with {}", opponent, move));
    }
    return game;
}

void AddRunning(World& world, Uid player, const nlohmann::json& row) {
    auto started = Start(world, player, row, row.at("opponent") == "" ? FRIENDAI : FRIEND);
    if (!started) return;
    GameInfoData& game = *started;
    // Invited by the opponent, the player may decline a game that has not begun.
    game.set_invitateuid(OpponentOf(game, player));
    const std::int64_t own = row.at("own_time"), other = row.at("opponent_time");
    const bool white = row.at("white");
    game.set_whitetimeremaining(white ? own : other);
    game.set_blacktimeremaining(white ? other : own);
    // The clock of a game without a move has not started.
    if (!game.pgn().empty())
        game.set_waitouttime(world.now() + (Games::ToMove(game) == player ? own : other));
    world.games.Save(game);
    world.games.AwaitReply(game);
}

void AddFinished(World& world, Uid player, const nlohmann::json& row) {
    GameType type = SLOW;
    OutcomeType outcome = NORMAL;
    if (!GameType_Parse(row.at("game_type").get<std::string>(), &type) ||
        !OutcomeType_Parse(row.at("outcome").get<std::string>(), &outcome))
        throw std::runtime_error("unknown kind or outcome of a finished game");
    auto started = Start(world, player, row, type);
    if (!started) return;
    GameInfoData& game = *started;
    if (!IsOver(game)) world.games.End(game, outcome);
    game.set_outcometime(world.now() - row.at("days_ago").get<std::int64_t>() * kDay);
    world.games.Save(game);
    Games::Seat seat;
    seat.rewarded = true;
    seat.title = row.at("title");
    seat.saved = !seat.title.empty();
    seat.pinned = row.at("pinned");
    world.games.SetSeat(game.uid(), player, seat);
}

}  // namespace

void GiveFirstGames(World& world) {
    world.players.onNewPlayer.push_back([&world](const UserData& player) {
        for (const auto& row : world.beginnings["Finished"]) AddFinished(world, player.uid(), row);
        for (const auto& row : world.beginnings["Running"]) AddRunning(world, player.uid(), row);
    });
}

}  // namespace server
