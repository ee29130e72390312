#pragma once

#include "puzzles/solving_game.h"

namespace braxel {

// A puzzle of a quest's series.
class PuzzleQuestGame : public SolvingGame {
public:
    PuzzleQuestGame(IBoard& board, GamePlay& play, std::int64_t questUID, std::string puzzleId, int progress)
        : SolvingGame(board, play, std::move(puzzleId)), m_QuestUID(questUID), m_Progress(progress) {}

    int Progress() const { return m_Progress; }  // its index in the series

protected:
    void OnSolved() override;

private:
    const std::int64_t m_QuestUID;
    const int m_Progress;
};

}  // namespace braxel
