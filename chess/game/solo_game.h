#pragma once

#include <cstdint>

#include "chess/game/game_play.h"
#include "chess/game/puzzle_player.h"
#include "chess/game/unsupported_game.h"

namespace braxel {

// A board for one player, with a puzzle or a lesson: a tap or a drag makes any legal move for the own side
// immediately. Derived classes judge the move.
class SoloGame : public UnsupportedGame {
public:
    explicit SoloGame(GamePlay& play) : m_Service(play) {}

    std::int64_t GameID() const override { return 0; }
    IPlayer& WhitePlayer() override { return m_WhitePlayer; }
    IPlayer& BlackPlayer() override { return m_BlackPlayer; }
    IPlayer& SelfPlayer() override { return m_SelfColor == Piece::White ? m_WhitePlayer : m_BlackPlayer; }
    IPlayer& OpponentPlayer() override { return m_SelfColor == Piece::White ? m_BlackPlayer : m_WhitePlayer; }
    bool IsInReview() const override { return false; }
    bool IsReadyToFrontMove() const override { return true; }
    void TryRevertFlipBoard() override {}
    PieceSkinShowMode PieceSkinMode() const override { return PieceSkinShowMode::All; }
    void ShakeCamera() override { m_Service.ShakeCamera(); }

    // The tap is a point in the world, since boards may lie side by side.
    void ClickBoard(engine::Vec3 point) override;
    bool IsCanDrag(MovablePiece& piece) override;
    void StartDragPiece(MovablePiece& piece) override;
    void EndDragPiece(MovablePiece& piece) override;

protected:
    virtual void MakeSelfMove(Move move) = 0;
    virtual bool MissPutsBack() const { return false; }  // a tap on an invalid target deselects the piece

    int m_SelfColor = Piece::White;

private:
    bool IsOwn(const engine::Ref<MovablePiece>& piece) const;
    void MoveToPosition(Coord start, Coord target);

    GamePlay& m_Service;
    PuzzlePlayer m_WhitePlayer{*this, Piece::White}, m_BlackPlayer{*this, Piece::Black};
};

}  // namespace braxel
