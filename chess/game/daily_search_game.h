#pragma once

#include "chess/game/chess_board_logic.h"
#include "chess/game/game_play.h"
#include "chess/game/i_board.h"
#include "chess/game/player.h"
#include "chess/game/unsupported_game.h"

namespace braxel {

// The board that is shown during the search for a daily opponent: the start position with the player's pieces
// on both sides. Nothing can be moved.
class DailySearchGame : public UnsupportedGame {
public:
    DailySearchGame(IBoard& board, GamePlay& play);

    void SetActive(bool animated) override;
    void InitBoard() override {}
    void Dispose() override {}

    protodata::GameType GameType() const override { return protodata::FRIEND; }
    IBoard& Board() const override { return m_Board; }
    IPlayer& WhitePlayer() override { return m_SelfPlayer; }
    IPlayer& BlackPlayer() override { return m_OpponentPlayer; }
    IPlayer& SelfPlayer() override { return m_SelfPlayer; }
    IPlayer& OpponentPlayer() override { return m_OpponentPlayer; }

    bool IsGameOver() const override { return false; }
    protodata::OutcomeType OutcomeType() const override { return protodata::NORMAL; }
    bool IsInReview() const override { return false; }
    bool IsInCheck() const override { return false; }
    bool IsInCheckmated() const override { return false; }
    bool IsInStalemate() const override { return false; }

    int OriginMoveCount() const override { return 0; }
    int OriginColorToMove() const override { return m_Position.ColorToMove(); }
    std::string OriginFen() const override { return m_Position.FEN(); }
    int ViewMoveCount() const override { return 0; }
    int ViewColorToMove() const override { return m_Position.ColorToMove(); }
    std::string ViewFen() const override { return m_Position.FEN(); }
    const std::map<int, int>& ViewSquare() override { return m_Position.Square(); }
    Move LastMove() const override { return {}; }

    void ClickBoard(engine::Vec3) override {}
    bool IsCanDrag(MovablePiece&) override { return false; }
    void StartDragPiece(MovablePiece&) override {}
    void OnDragPiece(engine::Vec3) override {}
    void EndDragPiece(MovablePiece&) override {}

    void LookFront(Done = {}) override {}
    void LookBack(Done = {}) override {}
    void ViewAtIndex(int) override {}
    void JumpToIndex(int) override {}
    bool IsReadyToFrontMove() const override { return false; }
    void FlipBoard() override {}
    void TryRevertFlipBoard() override {}

    void MakeOpponentMove(const std::string&) override {}
    void RepentanceMove(Move) override {}
    bool HasPremove() const override { return false; }
    void CancelPremove() override {}
    void ConfirmPremove(Move) override {}

    void CancelTimeModuleRequest() override {}
    void ShowClockAnim() override {}
    void ShowTipMove(const std::string&, const std::string&, const std::string&) override {}
    bool HasTipMove() const override { return false; }
    void ClearAllIdeaTip() override {}
    void SelfSendEmote(int) override {}
    void OpponentSendEmote(int) override {}
    PieceSkinShowMode PieceSkinMode() const override { return PieceSkinShowMode::All; }
    void ChangePieceSkinMode() override {}
    void ShakeCamera() override {}

private:
    IBoard& m_Board;
    GamePlay& m_Service;
    ChessBoardLogic m_Position;
    GameEntity sides_;  // the player on both sides
    Player m_SelfPlayer, m_OpponentPlayer;
};

}  // namespace braxel
