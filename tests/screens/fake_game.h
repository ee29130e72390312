#pragma once

#include <algorithm>

#include "board/hands/hand_mgr.h"
#include "chess/game/board_geometry.h"
#include "chess/game/chess_board_logic.h"
#include "chess/game/game_mgr.h"
#include "chess/game/i_board.h"
#include "chess/game/unsupported_game.h"
#include "chess/rules/piece.h"

namespace braxel {

class FakePlayer : public IPlayer {
public:
    explicit FakePlayer(int color) : color_(color) {}

    int Color() const override { return color_; }
    std::int64_t UID() const override { return color_; }
    std::string Name() const override { return color_ == Piece::White ? "Ada" : "Grace"; }
    std::string Country() const override { return "NO"; }
    int Level() const override { return 4; }
    int Rank() const override { return 1500; }
    int TotalCollection() const override { return 20; }
    int HeadIcon() const override { return 1; }
    bool Inviter() const override { return false; }
    bool IsTurn() const override { return false; }
    int MoveCount() const override { return 0; }
    int UserAIIdea() const override { return 0; }
    int RemainTime() override { return 60; }
    void SetRemainTime(int) override {}
    int PieceID() const override { return color_ == Piece::White ? WhitePieceID() : BlackPieceID(); }
    int PiecePhase() const override { return 1; }
    int WhitePieceID() const override { return 400003; }
    int WhitePiecePhase() const override { return 1; }
    int BlackPieceID() const override { return 400004; }
    int BlackPiecePhase() const override { return 1; }
    int Hand() const override { return 500001; }
    int HandPhase() const override { return 1; }
    bool OfferDraw() const override { return false; }
    void SetOfferDraw(bool) override {}
    bool Repentrance() const override { return false; }
    void SetRepentrance(bool) override {}
    bool Mute() const override { return false; }
    void SetMute(bool) override {}

private:
    int color_;
};

// A game in which the player moves both sides. It follows the rules and can step through its moves, but has
// no record.
class FakeGame : public UnsupportedGame {
public:
    FakeGame(GamePlay& play, int selfColor)
        : play_(play),
          board_(*engine::Object::FindInScene("/Board")->Get<IBoard>()),
          self_(selfColor),
          opponent_(Piece::OtherColour(selfColor)) {}

    void Start(const std::string& fen) {
        logic.LoadFromFen(fen);
        board_.Init(*this);
        HandMgr::Instance().Init(*this);
        Build();
    }
    void Build() {
        board_.BuildBoard(logic.Square());
        board_.ShowBoard();
        board_.ShowAllPieces();
    }
    void Flip() {
        flipped = !flipped;
        flipped ? board_.FlipBoard() : board_.RevertFlipBoard();
        onBoardFlip.Raise();
    }
    void End(protodata::OutcomeType how) {
        outcome = how;
        onGameFinish.Raise();
    }
    void Play(Move move) {
        TryRevertFlipBoard();
        logic.MakeMove(move);
        board_.ShowFrontMove(move);
    }
    void TakeBack() {
        TryRevertFlipBoard();
        const Move move = logic.LastMove();
        logic.UnmakeMove(move);
        board_.ShowBackMove(move);
    }

    void SetActive(bool) override {}
    void Dispose() override { board_.ClearBoard(); }
    bool IsServerGame() const override { return true; }
    std::int64_t GameID() const override { return 1; }
    protodata::GameType GameType() const override { return type; }
    IBoard& Board() const override { return board_; }
    IPlayer& WhitePlayer() override { return self_.Color() == Piece::White ? self_ : opponent_; }
    IPlayer& BlackPlayer() override { return self_.Color() == Piece::White ? opponent_ : self_; }
    IPlayer& SelfPlayer() override { return self_; }
    IPlayer& OpponentPlayer() override { return opponent_; }

    bool IsGameOver() const override { return outcome != protodata::NORMAL; }
    protodata::OutcomeType OutcomeType() const override { return outcome; }
    bool IsInReview() const override { return inReview; }
    bool IsInCheck() const override { return logic.InCheck(); }
    bool IsInCheckmated() const override { return logic.IsInCheckmate(); }
    bool IsInStalemate() const override { return logic.IsInStalemate(); }
    int OriginMoveCount() const override { return logic.MoveCount(); }
    int OriginColorToMove() const override { return logic.ColorToMove(); }
    std::string OriginFen() const override { return logic.FEN(); }
    int ViewColorToMove() const override { return logic.ColorToMove(); }
    const std::map<int, int>& ViewSquare() override { return logic.Square(); }
    Move LastMove() const override { return logic.LastMove(); }
    Coord FindKing() const override { return logic.FindKing(); }
    Coord FindKing(int colour) const override { return logic.FindKing(colour); }
    std::vector<Move> GetMovesForPiece(Coord square) const override {
        return logic.GetAllPossibleMoves(square.SquareIndex());
    }
    std::vector<Move> GetPreMoveForPiece(Coord square) const override {
        return logic.GetRuleMoves(square.SquareIndex());
    }
    bool IsReadyToFrontMove() const override { return !inReview; }
    float GetSelfClockY() const override { return -3.1f; }
    float GetOpponentClockY() const override { return 3.1f; }
    PieceSkinShowMode PieceSkinMode() const override { return skins; }
    void ShakeCamera() override { play_.ShakeCamera(); }

    void ClickBoard(engine::Vec3 point) override {
        TryRevertFlipBoard();
        const Coord square = CoordFromPoint(point);
        const auto selected = board_.CurrentSelectPiece();
        if (selected) {
            const Coord start = selected->Coord();
            board_.DeselectPiece(start == square);
            if (start == square || MoveTo(start, square)) return;
        }
        const auto piece = board_.GetPieceCtrlByPosition(point);
        if (piece && piece->PieceColor() == logic.ColorToMove()) board_.SelectPiece(*piece);
    }
    bool IsCanDrag(MovablePiece& piece) override {
        return piece.PieceColor() == logic.ColorToMove() && !board_.IsMovingPiece() &&
               !board_.IsDragingPiece();
    }
    void StartDragPiece(MovablePiece& piece) override {
        board_.DeselectPiece(false);
        board_.SelectDragPiece(piece);
    }
    void OnDragPiece(engine::Vec3 point) override { board_.ShowDropPositionFrame(point); }
    void EndDragPiece(MovablePiece& piece) override {
        MoveTo(piece.Coord(), CoordFromPoint(board_.EndDragPiece(piece)));
    }
    void TryRevertFlipBoard() override {
        if (flipped) Flip();
    }

    void LookFront(Done) override {}
    void LookBack(Done) override {}
    void ShowTipMove(const std::string&, const std::string&, const std::string&) override {}
    bool HasTipMove() const override { return false; }
    void ClearAllIdeaTip() override { board_.ClearAllIdeaTip(); }

    ChessBoardLogic logic;
    protodata::GameType type = protodata::SLOW;
    protodata::OutcomeType outcome = protodata::NORMAL;
    PieceSkinShowMode skins = PieceSkinShowMode::All;
    bool inReview = false, flipped = false;

private:
    bool MoveTo(Coord start, Coord target) {
        for (const Move move : logic.GetMovesForPiece(start.SquareIndex())) {
            if (!(move.TargetCoord() == target)) continue;
            Play(move);
            return true;
        }
        return false;
    }

    GamePlay& play_;
    IBoard& board_;
    FakePlayer self_, opponent_;
};

// Puts a fake game into the scene with a board.
class FakePlay : public GamePlay {
public:
    explicit FakePlay(int selfColor) : selfColor_(selfColor) {}

    void OnSceneLoaded() override {
        GamePlay::OnSceneLoaded();
        m_Game = std::make_unique<FakeGame>(*this, selfColor_);
    }

private:
    int selfColor_;
};

}  // namespace braxel
