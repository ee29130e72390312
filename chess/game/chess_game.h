#pragma once

#include <optional>
#include <vector>

#include "chess/game/game_ending.h"
#include "chess/game/recorded_game.h"

namespace braxel {

// A game on the server that is played: what taps, drags and news do to its board and its record. Own moves
// are made here first and sent by ChessGameService; those of the opponent, of a bot too, come from the
// server.
class ChessGame : public RecordedGame {
public:
    using RecordedGame::RecordedGame;

    void SetActive(bool animated) override;
    void Dispose() override;

    void ClickBoard(engine::Vec3 point) override;
    bool IsCanDrag(MovablePiece& piece) override;
    void StartDragPiece(MovablePiece& piece) override;
    void OnDragPiece(engine::Vec3 point) override { m_Board.ShowDropPositionFrame(point); }
    void EndDragPiece(MovablePiece& piece) override;

    void MakeOpponentMove(const std::string& san) override;
    void RepentanceMove(Move move) override;
    bool HasPremove() const override { return m_PreMove.has_value(); }
    void CancelPremove() override;
    void ConfirmPremove(Move move) override;

protected:
    void CancelUnmade() override;

private:
    void FollowRecord();
    void OnMovesFetched();
    void OnChangeWaitTime();
    void OnOpponentRepentance();

    // What a tap does on the own turn: with a move that waits for its confirmation, and without one.
    void ClickWhileConfirming(Coord square);
    void ClickOnOwnTurn(Coord square, engine::Ref<MovablePiece> piece);
    void ClickForPremove(Coord square, engine::Ref<MovablePiece> piece);

    std::vector<Move> CandidateMoves(Coord start) const;  // of the turn that it is
    void MoveToPosition(Coord start, Coord target);
    void MakeSelfMove(Move move);  // also after a choice that took its time
    void MakeSelfMoveSelfTurn(Move move);
    void ShowForConfirmation(Move move);
    void ConfirmMove();
    void CancelConfirmMove();
    void ClosePromotion();

    void InitPremove();
    void ShowPremove(Move move, bool canConfirm);

    bool m_IsPlayable = false;  // else it is only looked at
    std::optional<Move> m_ConfirmMove;
    std::optional<Move> m_PreMove;
    std::optional<GameEnding> m_Ending;
};

}  // namespace braxel
