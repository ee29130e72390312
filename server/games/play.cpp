// Playing games: moves, draw offers, resignations, lapsed clocks, rewards, and the made-up players' part in
// them.
#include <cmath>

#include "chess/rules/pgn_creator.h"
#include "protocol/chess.pb.h"
#include "server/economy/quests.h"
#include "server/games/opponent.h"
#include "server/notices.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr std::int64_t kNudgePause = 12 * 3600;
constexpr float kEloPerGame = 32;
// A made-up player agrees to a draw when it is not ahead and the game has gone on for a while.
constexpr int kDrawAfterHalfMoves = 30;

bool IsWhite(const GameInfoData& game, Uid player) {
    return game.whiteuseruid() == player;
}

// 1 for a win, 0 for a loss.
float WhiteScore(OutcomeType outcome) {
    switch (outcome) {
        case WHITE_CHECKMATE:
        case BLACK_RESIGNATION:
        case BLACK_TIME_OUT:
            return 1;
        case BLCAK_CHECKMATE:
        case WHITE_RESIGNATION:
        case WHITE_TIME_OUT:
            return 0;
        default:
            return 0.5f;
    }
}

// Runs `act` on a running game of the player and saves it.
template <class Act>
Error InGame(World& world, Uid player, std::int64_t uid, Act act) {
    auto game = world.games.Find(uid);
    if (!game || !Plays(*game, player)) return CODE_115_NOT_SELF_GAME;
    if (IsOver(*game)) return CODE_16_GAME_IS_OVER;
    const Error error = act(*game);
    if (error == kOk) world.games.Save(*game);
    return error;
}

void TellEnd(World& world, const GameInfoData& game) {
    S2C_23_game_over_notify over;
    over.set_uid(game.uid());
    over.set_waitouttime(game.waitouttime());
    over.set_outcome(game.outcome());
    for (const Uid player : {game.whiteuseruid(), game.blackuseruid()}) world.presence.Notify(player, over);
}

// Tells who waits for the last move. A bot's move reaches the player who uploaded it in the same way.
void TellMove(World& world, const GameInfoData& game, const std::string& move, Uid mover) {
    braxel::BoardLogic board;
    board.LoadPositionFromPGN(game.pgn());
    const bool byWhite = !board.WhiteToMove();
    S2C_15_game_move_notify moved;
    moved.set_uid(game.uid());
    moved.set_move(move);
    moved.set_waitouttime(game.waitouttime());
    moved.set_moveindex(static_cast<int>(board.GameMoveHistory().size()));
    moved.set_opponentremainingtime(byWhite ? game.whitetimeremaining() : game.blacktimeremaining());
    moved.set_nowtime(world.now());
    const Uid waiting = OpponentOf(game, mover);
    world.presence.Notify(waiting, moved);
    if (game.gametype() == FRIEND && !world.presence.IsOnline(waiting)) {
        S2C_403_friend_game_moved_notify notice;
        notice.set_gameuid(game.uid());
        notice.set_playername(byWhite ? game.whiteusername() : game.blackusername());
        notice.set_frienduid(mover);
        notice.set_move(move);
        KeepNotice<S2C_405_get_friend_game_moved_notify_history>(world, waiting, notice);
    }
    if (IsOver(game)) TellEnd(world, game);
}

void TellRefusedDraw(World& world, const GameInfoData& game, Uid offerer) {
    S2C_61_refuse_draw_notify refused;
    refused.set_uid(game.uid());
    world.presence.Notify(offerer, refused);
}

Error Move(World& world, const Caller& caller, const C2S_12_game_move& request, S2C_13_game_move& reply) {
    return InGame(world, caller.uid, request.uid(), [&](GameInfoData& game) {
        const Uid mover = Games::ToMove(game);
        if (mover != caller.uid && mover != kBot) return CODE_57_NO_SELF_MOVE;
        const bool refusesDraw = IsWhite(game, mover) ? game.blackdraw() : game.whitedraw();
        if (!world.games.Play(game, request.move())) return CODE_11_CAN_NOT_MOVE_TO;
        if (refusesDraw) TellRefusedDraw(world, game, OpponentOf(game, mover));
        TellMove(world, game, request.move(), mover);
        reply.set_uid(game.uid());
        reply.set_targetouttime(game.waitouttime());
        reply.set_remainingtime(IsWhite(game, mover) ? game.whitetimeremaining() : game.blacktimeremaining());
        reply.set_nowtime(world.now());
        return kOk;
    });
}

void EndByTime(World& world, GameInfoData& game) {
    const bool white = Games::ToMove(game) == game.whiteuseruid();
    white ? game.set_whitetimeremaining(0) : game.set_blacktimeremaining(0);
    world.games.End(game, white ? WHITE_TIME_OUT : BLACK_TIME_OUT);
    world.games.Save(game);
    TellEnd(world, game);
}

void AskForDraw(World& world, GameInfoData& game, Uid player) {
    const bool white = IsWhite(game, player);
    const Uid opponent = OpponentOf(game, player);
    bool agreed = white ? game.blackdraw() : game.whitedraw();
    if (!agreed && !world.players.IsReal(opponent)) {
        braxel::BoardLogic board;
        board.LoadPositionFromPGN(game.pgn());
        const int lead = Opponent::MaterialLead(board);
        agreed = board.PlyCount() >= kDrawAfterHalfMoves &&
                 (Games::ToMove(game) == player ? lead >= 0 : lead <= 0);
        if (!agreed) return TellRefusedDraw(world, game, player);
    }
    if (agreed) {
        world.games.End(game, DRAW_OFFER);
        TellEnd(world, game);
        return;
    }
    white ? game.set_whitedraw(true) : game.set_blackdraw(true);
    S2C_29_opponent_ask_for_draw_notify asked;
    asked.set_uid(game.uid());
    world.presence.Notify(opponent, asked);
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

    const float whiteScore = WhiteScore(game->outcome());
    const float score = IsWhite(*game, uid) ? whiteScore : 1 - whiteScore;
    reply.set_uid(gameUid);
    reply.set_outcome(game->outcome());
    reply.set_gametype(game->gametype());
    reply.set_exp(5 + static_cast<int>(score * 10));
    reply.set_addcoins(10 + static_cast<int>(score * 20));
    reply.set_whitetimeremaining(game->whitetimeremaining());
    reply.set_blacktimeremaining(game->blacktimeremaining());
    const bool rated = game->gametype() == SLOW || game->gametype() == FAST;
    if (rated) {
        const float expected = 1 / (1 + std::pow(10.f, (game->blackrank() - game->whiterank()) / 400));
        const float gain = std::round(kEloPerGame * (whiteScore - expected));
        reply.set_whiteeloscore(gain);
        reply.set_blackeloscore(-gain);
    }

    UserData player = world.players.Get(uid);
    player.set_exp(player.exp() + reply.exp());
    player.set_coins(player.coins() + reply.addcoins());
    const float gain = IsWhite(*game, uid) ? reply.whiteeloscore() : reply.blackeloscore();
    if (game->gametype() == SLOW) player.set_slowelo(std::max(1.f, player.slowelo() + gain));
    if (game->gametype() == FAST) player.set_fastelo(std::max(1.f, player.fastelo() + gain));
    world.players.Save(player);

    const std::string kind = game->gametype() == SLOW       ? "Slow"
                             : game->gametype() == FAST     ? "Fast"
                             : game->gametype() == FRIENDAI ? "FriendAI"
                                                            : "Friend";
    for (const std::string& type : {kind, std::string("Any")}) {
        CountForQuests(world, uid, type, "Play");
        if (score == 1) CountForQuests(world, uid, type, "Win");
    }
    return kOk;
}

void MoveMadeUpPlayers(World& world) {
    for (GameInfoData& game : world.games.AwaitingMadeUpPlayers()) {
        braxel::BoardLogic board;
        board.LoadPositionFromPGN(game.pgn());
        const Uid mover = Games::ToMove(game);
        const float rating = IsWhite(game, mover) ? game.whiterank() : game.blackrank();
        const braxel::Move move = Opponent::ChooseMove(board, rating, world.random);
        const std::string text = braxel::PGNCreator::NotationFromMove(board, move);
        world.games.Play(game, text);
        world.games.Save(game);
        TellMove(world, game, text, mover);
    }
}

}  // namespace

void AnswerPlay(World& world) {
    Requests& requests = world.requests;

    requests.On([&world](const Caller& caller, const C2S_12_game_move& request, S2C_13_game_move& reply) {
        return Move(world, caller, request, reply);
    });
    requests.On([&world](const Caller& caller, const C2S_24_admit_defeat& request, S2C_25_admit_defeat&) {
        return InGame(world, caller.uid, request.uid(), [&](GameInfoData& game) {
            world.games.End(game, IsWhite(game, caller.uid) ? WHITE_RESIGNATION : BLACK_RESIGNATION);
            TellEnd(world, game);
            return kOk;
        });
    });
    requests.On([&world](const Caller& caller, const C2S_26_ask_for_draw& request, S2C_27_ask_for_draw&) {
        return InGame(world, caller.uid, request.uid(), [&](GameInfoData& game) {
            AskForDraw(world, game, caller.uid);
            return kOk;
        });
    });
    requests.On([&world](const Caller& caller, const C2S_58_refuse_draw& request, S2C_59_refuse_draw&) {
        return InGame(world, caller.uid, request.uid(), [&](GameInfoData& game) {
            const bool white = IsWhite(game, caller.uid);
            if (!(white ? game.blackdraw() : game.whitedraw()))
                return CODE_26_OPPONENT_DID_NOT_INITIATE_A_DRAW;
            white ? game.set_blackdraw(false) : game.set_whitedraw(false);
            TellRefusedDraw(world, game, OpponentOf(game, caller.uid));
            return kOk;
        });
    });
    requests.On([&world](const Caller& caller, const C2S_430_tell_server_game_over& request,
                         S2C_431_tell_server_game_over&) {
        auto game = world.games.Find(request.uid());
        if (!game || !Plays(*game, caller.uid)) return CODE_115_NOT_SELF_GAME;
        if (IsOver(*game)) {
            // The player has missed the end.
            TellEnd(world, *game);
        } else if (game->waitouttime() == 0 || game->waitouttime() > world.now()) {
            return CODE_25_GAME_NOT_OVER;
        } else {
            EndByTime(world, *game);
        }
        return kOk;
    });
    requests.On(
        [&world](const Caller& caller, const C2S_56_get_game_reward& request, S2C_57_get_game_reward& reply) {
            return Reward(world, caller.uid, request.uid(), reply);
        });
    requests.On([&world](const Caller& caller, const C2S_48_nudge_game& request, S2C_49_nudge_game&) {
        return InGame(world, caller.uid, request.uid(), [&](GameInfoData& game) {
            if (Games::ToMove(game) == caller.uid) return CODE_22_ONLY_NUDGE_BY_OPPONENT_MOVE;
            Games::Seat seat = world.games.GetSeat(game.uid(), caller.uid);
            if (world.now() - seat.nudged < kNudgePause) return CODE_23_NUDGE_TOO_MANY;
            seat.nudged = world.now();
            world.games.SetSeat(game.uid(), caller.uid, seat);
            S2C_51_nudge_game_notify nudged;
            nudged.set_uid(game.uid());
            world.presence.Notify(OpponentOf(game, caller.uid), nudged);
            return kOk;
        });
    });

    world.everySecond.push_back([&world] {
        for (GameInfoData& game : world.games.Lapsed()) EndByTime(world, game);
    });
    world.everySecond.push_back([&world] { MoveMadeUpPlayers(world); });
}

}  // namespace server
