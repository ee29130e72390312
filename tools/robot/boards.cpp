#include <algorithm>

#include "board/items/tip_location_ctrl.h"
#include "chess/ai/ai_mgr.h"
#include "chess/game/board_geometry.h"
#include "chess/game/game_mgr.h"
#include "chess/game/i_board.h"
#include "chess/rules/mate_search.h"
#include "puzzles/solving_game.h"
#include "tools/robot/robot.h"

using namespace braxel;

namespace {

// Returns null if the player can't move in a game at the moment.
IGame* GameToMoveIn() {
    const GamePlay* play = GameMgr::Instance().Service();
    IGame* game = play ? play->Game() : nullptr;
    if (!game || game->IsGameOver() || game->Board().IsMovingPiece()) return nullptr;
    return game->OriginColorToMove() == game->SelfPlayer().Color() ? game : nullptr;
}

engine::Vec2 OnScreen(const IBoard& board, Coord square) {
    return board.BoardCamera().WorldToScreen(board.Transform().Position() + Position(square));
}

}  // namespace

void Robot::Move(braxel::Move move) {
    const IBoard& board = GameMgr::Instance().Game().Board();
    const engine::Vec2 start = OnScreen(board, move.StartCoord());
    const engine::Vec2 target = OnScreen(board, move.TargetCoord());
    driver.Tap(start);
    driver.StepSeconds(0.1);  // a new login may close the board
    driver.Tap(target);
}

// The markers of a hint show one move, or several moves that share a square.
bool Robot::FollowHint() {
    IGame& game = GameMgr::Instance().Game();
    std::vector<Coord> marked;
    for (const auto& mark : game.Board().Transform().GetObject().GetAllInChildren<TipLocationCtrl>()) {
        const engine::Vec3 place = mark->GetTransform().Position() - game.Board().Transform().Position();
        marked.push_back(CoordFromPoint(place));
    }
    for (const Coord start : marked) {
        for (const braxel::Move move : game.GetMovesForPiece(start)) {
            if (std::ranges::count(marked, move.TargetCoord()) == 0) continue;
            Move(move);
            return true;
        }
    }
    return false;
}

bool Robot::LearnOn() {
    const std::string panel = "/Canvas/AcademyGamePanel/";
    if (!Sees(panel + "m_HomeBtn")) return false;
    if (TapIfSeen(panel + "m_RevertBtn") || TapIfSeen(panel + "m_NextTipBtn")) return true;
    if (const IGame* game = GameToMoveIn(); game && Sees(panel + "m_IdeaBtn/m_IdeaLight")) {
        game->HasTipMove() ? FollowHint() : TapIfSeen(panel + "m_IdeaBtn");
    } else {
        TapIfSeen(panel + "m_NextIdleBtn");  // lets the mascot finish immediately
    }
    return true;
}

bool Robot::SolveOn() {
    const std::string panel = "/Canvas/PuzzleGamePanel/Table/";
    if (!Sees("/Canvas/PuzzleGamePanel")) return false;
    if (TapIfSeen(panel + "m_GoNextBtn") || TapIfSeen(panel + "m_TryAgainBtn")) return true;
    auto* game = dynamic_cast<SolvingGame*>(GameToMoveIn());
    if (!game) return true;
    BoardLogic board;
    board.LoadPosition(game->OriginFen());
    std::uint64_t squares = 0;
    for (const auto& [square, piece] : game->ViewSquare()) squares |= std::uint64_t{1} << square;
    if (const auto mate = MateSearch(board, squares).FindMate(game->RemainMoveCount())) Move(mate->first);
    return true;
}

bool Robot::PlayOn() {
    if (!Sees("/Canvas/LiveGamePanel")) return false;
    const IGame* game = GameToMoveIn();
    if (!game) return true;
    const std::string answer = ThinkAbout(game->OriginFen());
    if (answer.size() >= 4 && GameToMoveIn() == game) {
        const int start = (answer[0] - 'a') + 8 * (answer[1] - '1');
        const int target = (answer[2] - 'a') + 8 * (answer[3] - '1');
        Move(braxel::Move(start, target));
    }
    return true;
}

std::string Robot::ThinkAbout(const std::string& fen) {
    constexpr std::int64_t kOwn = -100;  // no game has this id
    constexpr int kStrong = 2850;
    const auto task = AIMgr::Instance().PushAITask(
        kOwn, fen, [](AITask&) {}, kStrong, 0, "", 0, 0.5f, 0);
    driver.StepUntil([&] { return task->m_IsComplete; });
    return task->m_Result1;
}
