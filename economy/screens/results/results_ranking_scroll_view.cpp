#include "economy/screens/results/results_ranking_scroll_view.h"

#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "player/own_card.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(ResultsRankingCell);
REGISTER_COMPONENT(ResultsRankingScrollView);

void ResultsRankingCell::UpdateContent(const ResultsRankingItemData& item) {
    const protodata::RankingListItem& player = item.player;
    OwnCard card{player.nickname().empty() ? "Anon" : player.nickname(), player.country()};
    if (item.IsPlayer) card = OwnCard::Get();
    player_->Show(UILoad::GetHeadIcon(player.headicon()), card.name, card.country,
                  PlayerCaption(player.level(), static_cast<int>(player.totalcollection() * 100)));
    rankTMP->SetText(std::to_string(player.rank() + 1));
    rankTMP->SetColor(otherColor_);
    rankTMP->GetRect().SetAnchoredPosition({rankTMP->GetRect().AnchoredPosition().x, 0});
    eloTMP->SetText(std::to_string(static_cast<int>(player.elo())));
    playerBG->GetObject().SetActive(item.IsPlayer);
    arrowWin_->GetObject().SetActive(false);
    arrowLose_->GetObject().SetActive(false);
    separatorBottomGO->SetActive(!item.IsPlayer && !item.IsOnTopOfPlayer);
    if (item.IsPlayer) ShowOwn(item);
    enters_ = GetContext().hasEntered;
}

void ResultsRankingCell::ShowOwn(const ResultsRankingItemData& item) {
    const bool isLost = item.EarnedPoints < 0;
    const engine::Color color = isLost ? loseColor_ : winColor_;
    rankTMP->SetColor(color);
    playerBG->SetColor({color.r, color.g, color.b, ownTint_});
    eloTMP->SetText(engine::Format("{0}{1}{2}</color>", item.CurrentPoints,
                                   isLost ? " <color=#E5263D>" : "<color=#F6A912> +", item.EarnedPoints));
    if (item.EarnedPoints == 0) return;
    constexpr float kRoomForArrow = 14;
    rankTMP->GetRect().SetAnchoredPosition(
        {rankTMP->GetRect().AnchoredPosition().x, isLost ? kRoomForArrow : -kRoomForArrow});
    (isLost ? arrowLose_ : arrowWin_)->PlayAnimation("In");
}

void ResultsRankingCell::UpdatePosition(float position) {
    Cell::UpdatePosition(position);
    if (std::exchange(enters_, false)) Enter(position > 0.5f);
}

void ResultsRankingCell::Hide() {
    holderAnimator->ResetToStartingAnimationState("In_Bottom");
}

void ResultsRankingCell::Enter(bool fromBelow) {
    holderAnimator->PlayAnimation(fromBelow ? "In_Bottom" : "In_Top");
}

}  // namespace braxel
