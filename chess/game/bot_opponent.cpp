#include "chess/game/bot_opponent.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "chess/ai/ai_mgr.h"
#include "chess/records/game_kinds.h"
#include "chess/records/playing_game_repository.h"
#include "chess/rules/board_logic.h"
#include "chess/rules/board_representation.h"
#include "chess/rules/fen_utility.h"
#include "chess/rules/pgn_creator.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/system_setting_service.h"

namespace braxel {

using namespace protodata;

namespace {

struct Thinking {
    int elo = 0;
    int errorRate = 0;  // in percent
    int depth = 0;
    float seconds = 0;
    float delay = 0;
};

// Returns the first of the rows with the smallest distance; 0 is an exact match.
template <class Row, class Distance>
const Row& Nearest(const OrderedMap<int, Row>& table, const char* name, int key, Distance distance) {
    const auto nearest =
        std::ranges::min_element(table, {}, [&](const auto& entry) { return distance(entry.second); });
    static std::set<int> reported;
    if (distance(nearest->second) != 0 && reported.insert(key).second) {
        engine::log::Error("{} has no row for {}", name, key);
    }
    return nearest->second;
}

Thinking OfBuddy() {
    const int level = Braxel::SystemSettingService().GetBuddyBotElo();
    const BuddyBot& row = Nearest(ConfigeMgr::Instance().m_BuddyBot, "BuddyBot", level,
                                  [&](const BuddyBot& bot) { return std::abs(bot.cid - level); });
    return {row.elo, row.error_rate, row.depth_limit, static_cast<float>(row.ai_cal_time)};
}

Thinking OfLiveBot(const GameEntity& game, const BoardLogic& board) {
    const std::string type = game.GameType == FAST ? "Fast" : "Slow";
    const int league = game.OpponentRankLevel();
    const TimeFixEloRange& strength =
        Nearest(ConfigeMgr::Instance().m_TimeFixEloRangeConfig, "TimeFixEloRange", league,
                [&](const TimeFixEloRange& row) {
                    return row.game_type == type ? std::abs(row.rank - league) : 1000;
                });
    const int control = game.TimeConfigCid;
    const LiveTimeChance& pace =
        Nearest(ConfigeMgr::Instance().m_LiveTimeChanceConfig, "LiveTimeChance", control,
                [&](const LiveTimeChance& row) { return std::abs(row.cid - control); });

    constexpr std::size_t kOpening = 7;
    constexpr int kEndgame = 12;
    const bool isOpening = board.GameMoveHistory().size() < kOpening;
    const bool hasCapture = board.LastHasCaptureNotPawn();
    Thinking thinking{strength.ai_difficulty, strength.ai_error_rate, strength.ai_depth_limit};
    thinking.seconds = board.PieceCount() <= kEndgame ? static_cast<float>(pace.ai_endgame)
                       : hasCapture                   ? 2
                       : isOpening                    ? 1
                                                      : static_cast<float>(pace.ai_cal_time);
    if (!isOpening && !hasCapture) {
        thinking.delay = engine::Random::Get().Real(0, static_cast<float>(pace.ai_delay_time));
    }
    return thinking;
}

BoardLogic BoardOf(const GameEntity& game) {
    BoardLogic board;
    board.LoadPositionFromPGN(game.PGN.Value());
    return board;
}

// Varies the first move of a game.
std::string ChooseMove(const AITask& answer, const BoardLogic& board) {
    const bool hasChoice = !answer.m_Result2.empty() && !answer.m_Result3.empty();
    if (!board.GameMoveHistory().empty() || !hasChoice) return answer.m_Result1;
    const std::string* const choices[] = {&answer.m_Result1, &answer.m_Result2, &answer.m_Result3};
    return *choices[engine::Random::Get().Range(0, 3)];
}

}  // namespace

void BotOpponent::CheckAIMove(const GamePtr& game) {
    if (!game || game->Outcome != NORMAL || game->OpponentUserUid() != kBot) return;
    if (game->GameType != FRIENDAI && !IsLive(game->GameType)) return;
    if (game->IsSelfTurn()) {
        answered_.erase(game->GameID);
        return;
    }
    const BoardLogic board = BoardOf(*game);
    const std::string fen = FenUtility::CurrentFen(board);
    // Waits while the server may still refuse the player's last move.
    if (game->Dirty || answered_[game->GameID] == fen) return;

    Thinking thinking = game->GameType == FRIENDAI ? OfBuddy() : OfLiveBot(*game, board);
    if (board.LastHasCaptureNotPawn()) thinking.errorRate = 0;
    const auto answer = [this, id = game->GameID.Value(), board](AITask& task) {
        // The position may have changed while the bot was thinking. The server would then take its move for
        // the player's.
        const GamePtr now = PlayingGameRepository::Instance().Get(id);
        if (task.m_Result1.empty() || !now || FenUtility::CurrentFen(BoardOf(*now)) != task.m_Fen) return;
        if (std::exchange(answered_[id], task.m_Fen) == task.m_Fen) return;
        const Move move = BoardRepresentation::MoveFromAlgebraicString(board, ChooseMove(task, board));
        UploadAIMove(id, PGNCreator::NotationFromMove(board, move));
    };
    AIMgr::Instance().PushAITask(game->GameID, fen, answer, thinking.elo, thinking.errorRate, "",
                                 thinking.delay, thinking.seconds, thinking.depth);
}

void BotOpponent::UploadAIMove(std::int64_t gameID, const std::string& san) {
    auto request = SignedRequest<C2S_12_game_move>(gameID);
    request.set_move(san);
    // After a refusal a new move is found at the next check.
    NetworkMgr::Instance().Send(request, {}, [this, gameID](Error) { answered_.erase(gameID); });
}

}  // namespace braxel
