#pragma once

#include <optional>
#include <vector>

#include "chess/game/game_ending.h"
#include "chess/game/recorded_game.h"

namespace braxel {

// A game on the server that is being played: applies taps, drags and server messages to its board and record.
// Own moves are made here first and sent by ChessGameService; those of the opponent, bots included, come from
// the server.
class ChessGame : public RecordedGame {
public:
    using RecordedGame::RecordedGame;

    void SetActive(bool animated) override;
    void Dispose() override;

    void ClickBoard(engine::Vec3 point) override;
    bool IsCanDrag(MovablePiece& piece) override;
    void StartDragPiece(MovablePiece& piece) override;
    void OnDragPiece(engine::Vec3 point) override { UprightBoard().ShowDropPositionFrame(point); }
    void EndDragPiece(MovablePiece& piece) override;
    bool IsMakingMove() const override;

    void MakeOpponentMove(const std::string& san) override;
    void RepentanceMove(Move move) override;
    bool HasPremove() const override { return m_PreMove.has_value(); }
    void CancelPremove() override;
    void ConfirmPremove(Move move) override;

protected:
    void CancelUnmade() override;
    virtual void OnSelfMoved() {}  // called when the origin board has one more own move

private:
    void FollowRecord();
    void OnOutcome();
    void OnChangeWaitTime();
    void OnOpponentRepentance();

    bool HasEnded() const;
    void ClickWhileConfirming(Coord square, engine::Ref<MovablePiece> piece);
    void ClickToMove(Coord square, engine::Ref<MovablePiece> piece);
    bool IsOwn(engine::Ref<MovablePiece> piece);

    // Returns moves on the player's turn, and premoves on the opponent's.
    std::vector<Move> MovesBetween(Coord start, Coord target);
    void MoveToPosition(Coord start, Coord target);
    void MakeSelfMove(Move move);
    void MakeSelfMoveSelfTurn(Move move);
    void MakeOriginMove(Move move);

    void ShowForConfirmation(Move move);
    void ConfirmMove();
    void TakeBackUnconfirmed();
    void CancelConfirmMove();

    void InitPremove();
    void MakeSelfMoveOpponentTurn(Move move, bool canConfirm);
    void StorePremove();

    bool m_IsPlayable = false;  // otherwise the game can only be viewed
    std::optional<Move> m_ConfirmMove;
    std::optional<Move> m_PreMove;
    std::optional<GameEnding> m_Ending;
};

}  // namespace braxel
