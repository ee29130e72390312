#include "puzzles/screens/ladder/puzzle_rank_panel_puzzle_view_cell.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "player/player_repository.h"
#include "puzzles/puzzle_game_service.h"

namespace braxel {

void PuzzleRankPanelPuzzleViewCell::SetData(const PuzzleRankPanelViewData& item) {
    constexpr float kWidths[] = {48, 58, 70};  // by the number of digits
    const PuzzleGameService& ladder = Braxel::PuzzleGameService();
    const auto show = [this](const char* picture, engine::Color ink) {
        m_NumIcon->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
            std::string("Sprites/UISprite/PuzzleRankPanel/") + picture));
        m_NumText->SetColor(ink);
    };
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    if (item.Tier == player.BossTier && item.Stage == player.BossStage && item.Puzzle == player.BossPuzzle) {
        show("current", engine::Color(34, 38, 43, 255) / 255.f);
    } else if (ladder.IsPuzzleComplete(item.Tier, item.Stage, item.Puzzle)) {
        show("complete", engine::Color(246, 169, 18, 255) / 255.f);
    } else {
        show("next", engine::Color(62, 64, 70, 255) / 255.f);
    }

    const std::string number = std::to_string(ladder.GetPuzzleIndex(item.Tier, item.Stage, item.Puzzle));
    m_NumText->SetText(number);
    m_NumIcon->GetRect().SetSize({kWidths[std::min<std::size_t>(number.size(), 3) - 1], 48});
    m_PuzzleBoard->SetPuzzle(item.Tier, item.Stage, item.Puzzle);
    const bool isFirst = item.Puzzle == 1;
    m_StageText->GetObject().SetActive(isFirst && item.Tier != PuzzleGameService::kFinalTier);
    m_StageText->SetText(engine::Format("stage {0}", item.Stage));
    m_TopStageText->SetActive(isFirst && item.Tier == PuzzleGameService::kFinalTier);
    picture_->GetTransform().SetLocalScale(1);
}

void PuzzleRankPanelPuzzleViewCell::Grow(float delay) {
    picture_->GetTransform().SetLocalScale(0.8f);
    engine::Tween::Scale(picture_, 1, 0.2f).SetDelay(delay);
}

REGISTER_COMPONENT(PuzzleRankPanelPuzzleViewCell);

}  // namespace braxel
