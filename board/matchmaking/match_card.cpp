#include "board/matchmaking/match_card.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "player/leagues.h"
#include "ui/kit/player_info.h"

namespace braxel {

REGISTER_COMPONENT(MatchCard);

void MatchCard::Show(const Player& player) {
    head_->SetSprite(player.head);
    flag_->SetSprite(UILoad::LoadCountryFlag(player.country));
    flag_->GetObject().SetActive(!player.country.empty());
    name_->SetText(player.name);
    levelAndCollection_->SetText(PlayerCaption(player.level, player.collection));
    rank_->SetActive(player.rating.has_value());
    rating_->GetObject().SetActive(player.rating.has_value());
    if (!player.rating) return;
    using Color = RoundProgressCtrl::SpriteColor;
    rankProgress_->SetProgress(GetRankProgress(*player.rating),
                               IsRankOutOfRange(*player.rating) ? Color::MultiColor : Color::Orange);
    rating_->SetText(engine::Format("{0} pts", static_cast<int>(*player.rating)));
}

}  // namespace braxel
