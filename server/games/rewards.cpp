// The rewards of finished games.
#include <cmath>

#include "protocol/chess.pb.h"
#include "server/economy/allowance.h"
#include "server/economy/quests.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr float kEloPerGame = 32;

// The rating points that white gains and black loses.
float WhiteGain(const GameInfoData& game) {
    if (!IsRated(game)) return 0;
    const float expected = 1 / (1 + std::pow(10.f, (game.blackrank() - game.whiterank()) / 400));
    return std::round(kEloPerGame * (ScoreOf(game, game.whiteuseruid()) - expected));
}

void BookRating(World& world, const GameInfoData& game, Uid uid) {
    const float gain = IsWhite(game, uid) ? WhiteGain(game) : -WhiteGain(game);
    if (gain == 0) return;
    UserData player = world.players.Get(uid);
    game.gametype() == SLOW ? player.set_slowelo(std::max(1.f, player.slowelo() + gain))
                            : player.set_fastelo(std::max(1.f, player.fastelo() + gain));
    world.players.Save(player);
}

Earnings WorthOf(const GameInfoData& game, Uid uid, int level) {
    // No reward for a game that was resigned without a move.
    if (MovesOf(game, uid) == 0) return {};
    const float score = ScoreOf(game, uid);
    const bool won = score == 1;
    Earnings worth;
    worth.exp = 5 + static_cast<int>(score * 10);
    worth.coins = 10 + static_cast<int>(score * 20);
    worth.gems = won && IsRated(game);
    worth.shards = won ? 2 : 1;
    worth.bonusShards = won && level >= 2;
    return worth;
}

void CountGame(World& world, const GameInfoData& game, Uid uid) {
    const bool won = ScoreOf(game, uid) == 1;
    const bool mated = won && (game.outcome() == WHITE_CHECKMATE || game.outcome() == BLCAK_CHECKMATE);
    for (const char* type : {QuestTypeOf(game.gametype()), "Any"}) {
        CountForQuests(world, uid, type, "Play");
        if (won) CountForQuests(world, uid, type, "Win");
        if (mated) CountForQuests(world, uid, type, "Mate");
    }
}

// The client adds to its balances what the reply says; the same is booked here.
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
        reply.set_whiteeloscore(WhiteGain(*game));
        reply.set_blackeloscore(-WhiteGain(*game));
    }
    BookRating(world, *game, uid);
    Earn(world, uid, WorthOf(*game, uid, world.players.Get(uid).level()), reply);
    if (MovesOf(*game, uid) > 0) CountGame(world, *game, uid);
    return kOk;
}

// Made-up players fetch no rewards: their side of a game that has ended is settled at once.
void SettleMadeUpPlayers(World& world, const GameInfoData& game) {
    for (const Uid uid : {game.whiteuseruid(), game.blackuseruid()}) {
        if (uid == kBot || world.players.IsReal(uid)) continue;
        Games::Seat seat = world.games.GetSeat(game.uid(), uid);
        seat.rewarded = true;
        world.games.SetSeat(game.uid(), uid, seat);
        BookRating(world, game, uid);
    }
}

}  // namespace

void AnswerRewards(World& world) {
    world.requests.On(
        [&world](const Caller& caller, const C2S_56_get_game_reward& request, S2C_57_get_game_reward& reply) {
            return Reward(world, caller.uid, request.uid(), reply);
        });
    world.onGameOver.push_back([&world](const GameInfoData& game) { SettleMadeUpPlayers(world, game); });
}

}  // namespace server
