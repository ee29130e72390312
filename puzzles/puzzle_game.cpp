#include "puzzles/puzzle_game.h"

#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "onboarding/tutorial_manager.h"
#include "player/player_repository.h"
#include "puzzles/puzzle_game_service.h"

namespace braxel {
namespace {

constexpr const char* kIntros[] = {"Intro - Part 1", "Intro - Part 2", "Intro - Part 3"};

}  // namespace

PuzzleGame::PuzzleGame(IBoard& board, GamePlay& play, int tier, int stage, int puzzle)
    : SolvingGame(board, play, Braxel::PuzzleGameService().GetPuzzleID(tier, stage, puzzle)),
      m_Tier(tier),
      m_Stage(stage),
      m_Puzzle(puzzle) {}

void PuzzleGame::SetActive(bool animated) {
    SolvingGame::SetActive(animated);
    if (HasPuzzle()) EvaluateTutorialsToPlay();
}

void PuzzleGame::EvaluateTutorialsToPlay() {
    const int own = OwnPlayer().BossPuzzle;
    if (OwnPlayer().BossTier != PuzzleGameService::kFirstTier || OwnPlayer().BossStage != 1 || m_Stage != 1)
        return;
    if (own == m_Puzzle && own <= 3) {
        TutorialManager::Instance().PlayTutorial(kIntros[own - 1]);
    } else if (own >= 3 && m_Puzzle >= 3) {
        ShowTipMove("", "", "");
    }
}

void PuzzleGame::OnSolved() {
    Braxel::PuzzleGameService().PuzzleComplete(m_Tier, m_Stage, m_Puzzle);
    if (m_Stage == 1 && m_Puzzle <= 2) TutorialManager::CompleteStep({kIntros[m_Puzzle - 1], 1});
}

bool PuzzleGame::ShakingHintEnabled() const {
    return OwnPlayer().BossTier == PuzzleGameService::kFirstTier && OwnPlayer().BossStage < 4;
}

void PuzzleGame::OnMoveShown() {
    if (!ShakingHintEnabled()) return;
    const std::string position = OriginFen();
    Braxel::PuzzleGameService().GetPuzzleIdea(
        PuzzleID(), FenForIdea(), OriginMoveCount(),
        engine::Weak(this, [this, position](const protodata::S2C_377_get_puzzle_idea& reply) {
            if (!HasPuzzle() || position != OriginFen()) return;
            const Move move = m_OriginBoard->MoveFromText(reply.lose() ? reply.firstmove() : reply.move());
            _correctPiece = move.IsInvalid() ? nullptr : Board().Pieces()[move.StartSquare()];
        }));
}

void PuzzleGame::EvaluateCorrectPieceShaking(MovablePiece& piece, bool selected) {
    if (!ShakingHintEnabled() || !_correctPiece || selected == (_correctPiece.Get() == &piece)) return;
    AudioMgr::Instance().PlayEffect("V2/v2_Can_Not_Move");
    _correctPiece->DoShake();
}

}  // namespace braxel
