// Generated games: the history of simulated players, and sample games for developers.
#include "server/games/sample_games.h"

#include "protocol/chess.pb.h"
#include "protocol/limits.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

// The minimum number of games in a simulated player's history, and the period that it covers.
constexpr std::size_t kPastGames = 5;
constexpr std::int64_t kPastDays = 60;
constexpr int kBlitz = 2, kRapid = 3, kTurns = 13;

// Returns nothing if a real player has taken the opponent's name.
std::optional<GameInfoData> Start(World& world, Uid player, const nlohmann::json& row, GameType type) {
    const std::string opponent = row.at("opponent");
    const Uid other = type == BOSS       ? world.players.Boss(kFirstBossTier)
                      : type == FRIENDAI ? kBot
                                         : world.players.Simulated(opponent);
    if (other == 0) return std::nullopt;
    const bool white = row.at("white");
    GameInfoData game =
        world.games.Create(white ? player : other, white ? other : player, type, row.at("time_config"));
    game.set_pgn(row.at("moves"));
    return game;
}

void AddRunning(World& world, Uid player, const nlohmann::json& row) {
    auto started = Start(world, player, row, row.at("opponent") == "" ? FRIENDAI : FRIEND);
    if (!started) return;
    GameInfoData& game = *started;
    // The opponent counts as the inviter, so that the player can decline a game that hasn't begun.
    game.set_invitateuid(OpponentOf(game, player));
    const std::int64_t own = row.at("own_time"), other = row.at("opponent_time");
    const bool white = row.at("white");
    game.set_whitetimeremaining(white ? own : other);
    game.set_blacktimeremaining(white ? other : own);
    // In a game without moves the clock hasn't started.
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
    world.games.End(game, outcome);
    game.set_outcometime(world.now() - row.at("days_ago").get<std::int64_t>() * kDay);
    world.games.Save(game);
    Games::Seat seat;
    seat.rewarded = true;
    seat.title = row.at("title");
    seat.saved = !seat.title.empty();
    seat.pinned = row.at("pinned");
    world.games.SetSeat(game.uid(), player, seat);
    seat = {};
    seat.rewarded = true;
    world.games.SetSeat(game.uid(), OpponentOf(game, player), seat);
}

}  // namespace

void AddSampleGames(World& world, Uid player) {
    for (const auto& row : world.knownGames["Finished"]) AddFinished(world, player, row);
    for (const auto& row : world.knownGames["Running"]) AddRunning(world, player, row);
}

void AddPast(World& world, Uid player, Uid other, bool shown) {
    const auto& known = world.knownGames["Past"];
    const auto& titles = world.knownGames["Titles"];
    const auto& row = known[world.random() % known.size()];
    constexpr GameType kTypes[] = {SLOW, SLOW, FAST, FRIEND};
    const GameType type = kTypes[world.random() % std::size(kTypes)];
    const bool white = world.random() % 2 == 0;
    GameInfoData game = world.games.Create(white ? player : other, white ? other : player, type,
                                           type == SLOW   ? kRapid
                                           : type == FAST ? kBlitz
                                                          : kTurns);
    OutcomeType outcome = NORMAL;
    OutcomeType_Parse(row.at("outcome").get<std::string>(), &outcome);
    game.set_pgn(row.at("moves"));
    game.set_outcome(outcome);
    game.set_outcometime(world.now() - static_cast<std::int64_t>(world.random() % (kPastDays * kDay)));
    world.games.Save(game);
    for (const Uid uid : {player, other}) {
        Games::Seat seat;
        seat.rewarded = true;
        seat.saved = seat.pinned = shown && uid == player;
        if (seat.saved) seat.title = titles[world.random() % titles.size()].at("title");
        world.games.SetSeat(game.uid(), uid, seat);
    }
}

void GivePastGames(World& world) {
    auto players = world.database.All<UserData>("SELECT data FROM simulated_players");
    // Players with similar ratings have played against each other.
    std::ranges::sort(players, {}, &UserData::slowelo);
    for (std::size_t i = 0; i < players.size(); ++i) {
        const auto played = world.games.Finished(players[i].uid()).size();
        for (std::size_t game = played; game < kPastGames; ++game) {
            const std::size_t step = 1 + world.random() % 4;
            const UserData& other = players[i + step < players.size() ? i + step : i - step];
            AddPast(world, players[i].uid(), other.uid(), game == played);
        }
    }
}

}  // namespace server
