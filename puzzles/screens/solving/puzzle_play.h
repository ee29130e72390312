#pragma once

#include "puzzles/screens/solving/puzzle_carousel.h"

namespace braxel {

// A stage of the boss ladder.
class PuzzlePlay : public PuzzleCarousel {
public:
    PuzzlePlay(int tier, int stage, int puzzle);

    void OnSceneLoaded() override;

protected:
    int Count() const override;
    bool IsOpen(int index) const override;
    std::unique_ptr<SolvingGame> MakeGame(PuzzleBoardCtrl& board, int index) override;
    const char* PanelTemplate() const override { return "UIPrefab/PuzzleGamePanel"; }
    void LeaveRow() override;  // to the reward; if it was already claimed, to the next stage or the lobby

private:
    const int m_Tier, m_Stage;
};

}  // namespace braxel
