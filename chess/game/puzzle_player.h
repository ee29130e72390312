#pragma once

#include "chess/game/unsupported_player.h"

namespace braxel {

// One side of a puzzle. Both sides use the pieces and the hand of the player on this device.
class PuzzlePlayer : public UnsupportedPlayer {
public:
    PuzzlePlayer(const IGame& game, int color) : m_Game(game), m_Color(color) {}

    int Color() const override { return m_Color; }
    bool IsTurn() const override { return m_Game.OriginColorToMove() == m_Color; }
    int UserAIIdea() const override;

    int PieceID() const override;
    int PiecePhase() const override;
    int WhitePieceID() const override;
    int WhitePiecePhase() const override;
    int BlackPieceID() const override;
    int BlackPiecePhase() const override;
    int Hand() const override;
    int HandPhase() const override;

private:
    const IGame& m_Game;
    const int m_Color;
};

}  // namespace braxel
