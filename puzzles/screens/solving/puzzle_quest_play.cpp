#include "puzzles/screens/solving/puzzle_quest_play.h"

#include "chess/game/game_mgr.h"
#include "puzzles/puzzle_quest_game.h"

namespace braxel {

PuzzleQuestPlay::PuzzleQuestPlay(QuestPtr quest)
    : PuzzleCarousel(std::clamp(quest->Progress.Value(), 0, static_cast<int>(quest->PuzzleList.size()) - 1)),
      m_Quest(std::move(quest)) {}

std::unique_ptr<SolvingGame> PuzzleQuestPlay::MakeGame(PuzzleBoardCtrl& board, int index) {
    const bool exists = index >= 0 && index < Count();
    return std::make_unique<PuzzleQuestGame>(
        board, *this, m_Quest->Uid, exists ? m_Quest->PuzzleList[static_cast<std::size_t>(index)] : "",
        index);
}

void PuzzleQuestPlay::LeaveRow() {
    QuestRepository::Instance().ReqQuestStatus();
    GameMgr::Instance().LeaveGame();
}

}  // namespace braxel
