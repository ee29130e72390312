#pragma once

#include "economy/quests/quest_repository.h"
#include "puzzles/screens/solving/puzzle_carousel.h"

namespace braxel {

// A quest's series of puzzles. Keeps the quest itself, since it may disappear from the list in the meantime.
class PuzzleQuestPlay : public PuzzleCarousel {
public:
    explicit PuzzleQuestPlay(QuestPtr quest);  // a quest with puzzles

    const QuestEntity& Quest() const { return *m_Quest; }

protected:
    int Count() const override { return static_cast<int>(m_Quest->PuzzleList.size()); }
    bool IsOpen(int index) const override { return index <= m_Quest->Progress; }
    std::unique_ptr<SolvingGame> MakeGame(PuzzleBoardCtrl& board, int index) override;
    const char* PanelTemplate() const override { return "UIPrefab/PuzzleQuestPanel"; }
    void LeaveRow() override;

private:
    const QuestPtr m_Quest;
};

}  // namespace braxel
