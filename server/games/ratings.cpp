#include "server/games/ratings.h"

#include <algorithm>
#include <cmath>

#include "protocol/account.pb.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

// The K-factor: the most that a game can change. A new rating is a guess. It moves fast, so that it leads to
// equal opponents within some 15 games; later a single game matters little.
float StepAfter(std::int64_t games) {
    constexpr float kLargest = 200, kSmallest = 32, kFastGames = 12;
    return std::clamp(kLargest * kFastGames / static_cast<float>(games + 1), kSmallest, kLargest);
}

// Made-up players play as their rating says. So that there are always some of every strength, one who has
// come away from the rating in `beginnings` moves on less and back more.
float StepOfMadeUp(World& world, const GameInfoData& game, Uid uid) {
    constexpr float kStep = 16, kFarthest = 100;
    const UserData player = world.players.Get(uid);
    for (const auto& row : world.beginnings["People"]) {
        if (row.at("name") != player.nickname()) continue;
        const float away = game.gametype() == FAST ? player.fastelo() - row.at("fast_elo").get<float>()
                                                   : player.slowelo() - row.at("slow_elo").get<float>();
        return kStep * std::clamp(1 - (ScoreOf(game, uid) > 0.5f ? away : -away) / kFarthest, 0.f, 2.f);
    }
    return kStep;
}

// One that the daily search has found. Who forgets it until the time is out needn't be a weak player.
bool IsRatedDailyGame(const GameInfoData& game) {
    return game.gametype() == FRIEND && game.invitateuid() == 0 && game.outcome() != WHITE_TIME_OUT &&
           game.outcome() != BLACK_TIME_OUT;
}

// Works out how a game that has ended changes the ratings of both sides.
void RateGame(World& world, const GameInfoData& game) {
    const GameType type = game.gametype();
    if (!IsRated(game) && !IsRatedDailyGame(game)) return;
    const float lead =
        RatingOf(world, game.whiteuseruid(), type) - RatingOf(world, game.blackuseruid(), type);
    for (const Uid uid : {game.whiteuseruid(), game.blackuseruid()}) {
        const bool isReal = world.players.IsReal(uid);
        const std::int64_t games =
            world.database.Number("SELECT games FROM ratings WHERE player = ? AND type = ?", uid, type);
        const float step = isReal ? StepAfter(games) : StepOfMadeUp(world, game, uid);
        const float expected = 1 / (1 + std::pow(10.f, (IsWhite(game, uid) ? -lead : lead) / 400));
        const int points = static_cast<int>(std::round(step * (ScoreOf(game, uid) - expected)));

        if (IsRated(game)) {
            Games::Seat seat = world.games.GetSeat(game.uid(), uid);
            seat.points = points;
            world.games.SetSeat(game.uid(), uid, seat);
        }
        if (!isReal) continue;
        const float daily = type == FRIEND ? std::max(1.f, RatingOf(world, uid, type) + points) : 0;
        world.database.Do("REPLACE INTO ratings (player, type, games, daily_rating) VALUES (?, ?, ?, ?)", uid,
                          type, games + 1, static_cast<int>(daily));
    }
}

}  // namespace

float RatingOf(World& world, Uid player, GameType type) {
    const std::int64_t daily =
        type == FRIEND ? world.database.Number(
                             "SELECT daily_rating FROM ratings WHERE player = ? AND type = ?", player, type)
                       : 0;
    if (daily > 0) return static_cast<float>(daily);
    const UserData data = world.players.Get(player);
    return type == FAST ? data.fastelo() : data.slowelo();
}

void AddPoints(World& world, const GameInfoData& game, Uid player) {
    const auto points = static_cast<float>(world.games.GetSeat(game.uid(), player).points);
    if (points == 0) return;
    UserData data = world.players.Get(player);
    game.gametype() == SLOW ? data.set_slowelo(std::max(1.f, data.slowelo() + points))
                            : data.set_fastelo(std::max(1.f, data.fastelo() + points));
    world.players.Save(data);
}

void KeepRatings(World& world) {
    world.database.Do(R"(CREATE TABLE IF NOT EXISTS ratings (
        player INTEGER, type INTEGER, games INTEGER, daily_rating INTEGER, PRIMARY KEY (player, type))
        WITHOUT ROWID)");
    world.players.ownedTables.emplace_back("ratings");
    world.onGameOver.push_back([&world](const GameInfoData& game) { RateGame(world, game); });
}

}  // namespace server
