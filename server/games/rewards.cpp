// The rewards of finished games.
#include "server/games/rewards.h"

#include "protocol/chess.pb.h"
#include "protocol/limits.h"
#include "protocol/outcomes.h"
#include "server/economy/allowance.h"
#include "server/economy/quests.h"
#include "server/games/ratings.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

Earnings WorthOf(const GameInfoData& game, Uid uid, int level) {
    // There is no reward for resigning without a move.
    if (MovesOf(game, uid) == 0) return {};
    const float score = ScoreOf(game, uid);
    const bool won = score == 1;
    Earnings worth;
    worth.exp = 5 + static_cast<int>(score * 10);
    worth.coins = 10 + static_cast<int>(score * 20);
    worth.gems = won && IsRated(game);
    worth.shards = won ? 2 : 1;
    worth.bonusShards = won && level >= kBonusLevel;
    return worth;
}

void CountGame(World& world, const GameInfoData& game, Uid uid) {
    const bool won = ScoreOf(game, uid) == 1;
    const bool mated = won && IsCheckmate(game.outcome());
    std::vector<std::string> types = QuestTypesOf(world, game, uid);
    types.emplace_back("Any");
    for (const std::string& type : types) {
        CountForQuests(world, uid, type, "Play");
        if (won) CountForQuests(world, uid, type, "Win");
        if (mated) CountForQuests(world, uid, type, "Mate");
    }
}

// The client adds the amounts in the reply to its balances, so the same amounts are credited here.
Error Reward(World& world, Uid uid, std::int64_t gameUid, S2C_57_get_game_reward& reply) {
    const auto game = world.games.Find(gameUid);
    if (!game || !Plays(*game, uid)) return CODE_115_NOT_SELF_GAME;
    if (!IsOver(*game)) return CODE_25_GAME_NOT_OVER;
    Games::Seat seat = world.games.GetSeat(gameUid, uid);
    if (seat.rewarded) return CODE_24_GAME_IS_REWARD;
    seat.rewarded = true;
    world.games.SetSeat(gameUid, uid, seat);

    reply.set_uid(gameUid);
    reply.set_outcome(game->outcome());
    reply.set_gametype(game->gametype());
    reply.set_whitetimeremaining(game->whitetimeremaining());
    reply.set_blacktimeremaining(game->blacktimeremaining());
    if (IsRated(*game)) {
        reply.set_whiteeloscore(static_cast<float>(PointsFrom(world, *game, game->whiteuseruid())));
        reply.set_blackeloscore(static_cast<float>(PointsFrom(world, *game, game->blackuseruid())));
        AddPoints(world, *game, uid);
    }
    Earn(world, uid, WorthOf(*game, uid, world.players.Get(uid).level()), reply);
    if (MovesOf(*game, uid) > 0) CountGame(world, *game, uid);
    return kOk;
}

// Simulated players don't claim rewards, so their side of a finished game is completed immediately.
void SettleSimulatedPlayers(World& world, const GameInfoData& game) {
    for (const Uid uid : {game.whiteuseruid(), game.blackuseruid()}) {
        if (uid == kBot || world.players.IsReal(uid)) continue;
        Games::Seat seat = world.games.GetSeat(game.uid(), uid);
        seat.rewarded = true;
        world.games.SetSeat(game.uid(), uid, seat);
        if (!IsRated(game)) continue;
        AddPoints(world, game, uid);
        world.SetActiveNow(uid);  // the opponent may look for them among the friends now
    }
}

}  // namespace

void AnswerRewards(World& world) {
    KeepRatings(world);
    world.requests.On(
        [&world](const Caller& caller, const C2S_56_get_game_reward& request, S2C_57_get_game_reward& reply) {
            return Reward(world, caller.uid, request.uid(), reply);
        });
    world.onGameOver.push_back([&world](const GameInfoData& game) { SettleSimulatedPlayers(world, game); });
}

}  // namespace server
