#pragma once

#include <stdexcept>
#include <string>

#include "chess/game/i_game.h"

namespace braxel {

class NotSupported : public std::logic_error {
public:
    explicit NotSupported(const std::string& member)
        : std::logic_error(member + " is not supported by this kind of game") {}
};

// Base of games that support only a part of IGame: puzzles, lessons, and the board that is shown during the
// search for an opponent. Functions that aren't overridden throw NotSupported.
class UnsupportedGame : public IGame {
public:
    void InitBoard() override { Refuse("InitBoard"); }
    std::int64_t GameID() const override { Refuse("GameID"); }
    protodata::OutcomeType OutcomeType() const override { Refuse("OutcomeType"); }
    int WhiteMoveCount() const override { Refuse("WhiteMoveCount"); }
    int BlackMoveCount() const override { Refuse("BlackMoveCount"); }
    std::vector<std::string> GetMoveNotations() const override { Refuse("GetMoveNotations"); }
    int ViewMoveCount() const override { Refuse("ViewMoveCount"); }
    std::string ViewFen() const override { Refuse("ViewFen"); }
    std::vector<int> GetCapturedList(int) const override { Refuse("GetCapturedList"); }
    Coord FindKing() const override { Refuse("FindKing"); }
    Coord FindKing(int) const override { Refuse("FindKing"); }
    std::vector<Move> GetMovesForPiece(Coord) const override { Refuse("GetMovesForPiece"); }
    std::vector<Move> GetPreMoveForPiece(Coord) const override { Refuse("GetPreMoveForPiece"); }
    bool IsMakingMove() const override { Refuse("IsMakingMove"); }
    void ViewAtIndex(int) override { Refuse("ViewAtIndex"); }
    void JumpToIndex(int) override { Refuse("JumpToIndex"); }
    bool IsReadyToFrontMove() const override { Refuse("IsReadyToFrontMove"); }
    void FlipBoard() override { Refuse("FlipBoard"); }
    void TryRevertFlipBoard() override { Refuse("TryRevertFlipBoard"); }
    void MakeOpponentMove(const std::string&) override { Refuse("MakeOpponentMove"); }
    void RepentanceMove(Move) override { Refuse("RepentanceMove"); }
    bool HasPremove() const override { Refuse("HasPremove"); }
    void CancelPremove() override { Refuse("CancelPremove"); }
    void ConfirmPremove(Move) override { Refuse("ConfirmPremove"); }
    std::int64_t WaitOutTime() const override { Refuse("WaitOutTime"); }
    int TimeConfigCid() const override { Refuse("TimeConfigCid"); }
    int ModuleTotalTime() const override { Refuse("ModuleTotalTime"); }
    bool Dirty() const override { Refuse("Dirty"); }
    int RequestTimeConfigID() const override { Refuse("RequestTimeConfigID"); }
    void SetRequestTimeConfigID(int) override { Refuse("SetRequestTimeConfigID"); }
    protodata::ChangeWaitTimeNotify ChangeWaitTime() const override { Refuse("ChangeWaitTime"); }
    void CancelTimeModuleRequest() override { Refuse("CancelTimeModuleRequest"); }
    void ShowClockAnim() override { Refuse("ShowClockAnim"); }
    float GetSelfClockY() const override { Refuse("GetSelfClockY"); }
    float GetOpponentClockY() const override { Refuse("GetOpponentClockY"); }
    bool IdeaButtonStatus() const override { Refuse("IdeaButtonStatus"); }
    void SelfSendEmote(int) override { Refuse("SelfSendEmote"); }
    void OpponentSendEmote(int) override { Refuse("OpponentSendEmote"); }
    PieceSkinShowMode PieceSkinMode() const override { Refuse("PieceSkinMode"); }
    void ChangePieceSkinMode() override { Refuse("ChangePieceSkinMode"); }

private:
    [[noreturn]] static void Refuse(const char* member) { throw NotSupported(member); }
};

}  // namespace braxel
