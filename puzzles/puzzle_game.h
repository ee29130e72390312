#pragma once

#include "puzzles/solving_game.h"

namespace braxel {

// A puzzle of the boss ladder. On the first stages, the piece that solves the puzzle shakes if the player
// picks another one.
class PuzzleGame : public SolvingGame {
public:
    PuzzleGame(IBoard& board, GamePlay& play, int tier, int stage, int puzzle);

    int Tier() const { return m_Tier; }
    int Stage() const { return m_Stage; }
    int Puzzle() const { return m_Puzzle; }

    void SetActive(bool animated) override;
    void EvaluateCorrectPieceShaking(MovablePiece& piece, bool selected) override;

protected:
    void OnSolved() override;
    void OnMoveShown() override;

private:
    bool ShakingHintEnabled() const;
    void EvaluateTutorialsToPlay();

    const int m_Tier, m_Stage, m_Puzzle;
    engine::Ref<MovablePiece> _correctPiece;
};

}  // namespace braxel
