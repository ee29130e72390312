#include "puzzles/screens/solving/puzzle_quest_panel.h"

#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "puzzles/puzzle_quest_game.h"
#include "puzzles/screens/solving/puzzle_quest_play.h"

namespace braxel {

std::vector<PuzzlePanel::Mark> PuzzleQuestPanel::ReadMarks() const {
    const auto& quest = dynamic_cast<const PuzzleQuestPlay&>(*GameMgr::Instance().Service()).Quest();
    const int shown = static_cast<const PuzzleQuestGame&>(*m_Game).Progress(), solved = quest.Progress;
    std::vector<Mark> marks;
    for (int index = 0; index < static_cast<int>(quest.PuzzleList.size()); ++index) {
        const Mark::Look look = index == shown    ? Mark::Current
                                : index < solved  ? Mark::Complete
                                : index == solved ? Mark::Open
                                                  : Mark::Locked;
        marks.push_back({look, index + 1});
    }
    return marks;
}

REGISTER_COMPONENT(PuzzleQuestPanel);

}  // namespace braxel
