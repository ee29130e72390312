#include "puzzles/puzzle_quest_game.h"

#include "framework/braxel.h"
#include "puzzles/puzzle_quest_service.h"

namespace braxel {

void PuzzleQuestGame::OnSolved() {
    Braxel::PuzzleQuestService().PuzzleComplete(m_QuestUID, m_Progress);
}

}  // namespace braxel
