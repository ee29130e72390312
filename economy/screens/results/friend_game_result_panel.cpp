#include "economy/screens/results/friend_game_result_panel.h"

#include <algorithm>

#include "chess/game/chess_game_service.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "onboarding/tutorial_manager.h"
#include "player/own_card.h"
#include "player/player_repository.h"
#include "player/profile_service.h"
#include "protocol/limits.h"
#include "social/friends/friends_repository.h"
#include "ui/kit/ui_load.h"

namespace braxel {
namespace {

GameResult Reversed(GameResult result) {
    return result == GameResult::Win    ? GameResult::Loss
           : result == GameResult::Loss ? GameResult::Win
                                        : GameResult::Draw;
}

}  // namespace

REGISTER_COMPONENT(FriendGameResultPanel);

void FriendGameResultPanel::SetData(GamePtr game) {
    stage_->Show(game);
    buttons_->Show(game);
    const std::int64_t opponent = game->OpponentUserUid();
    Braxel::ProfileService().OpenWith(*otherHead_, opponent);
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    const OwnCard card = OwnCard::Get();
    boxes_[0].info->Show(UILoad::GetHeadIcon(player.HeadIcon), card.name, card.country,
                         PlayerCaption(player.Level(), player.Collection()));
    boxes_[1].info->Show(Braxel::ChessGameService().GetOpponentHeadIcon(game->GameID, "Mid"),
                         game->OpponentUserName(), game->OpponentCountry(),
                         PlayerCaption(game->OpponentLevel(), game->OpponentTotalCollection()));

    const auto record = FriendsRepository::Instance().m_FriendLists[opponent];
    const GameResult result = GetGameResult(game->RewardData.Value().outcome(), game->SelfColor());
    ShowScore(boxes_[0], record.selfmonthlyrecord(), record.dailystreak(), result);
    ShowScore(boxes_[1], record.friendmonthlyrecord(), record.dailystreak(), Reversed(result));
}

void FriendGameResultPanel::ShowScore(const PlayerBox& box, int monthly, int daily, GameResult result) const {
    constexpr int kPoints[] = {protodata::kWinPoints, 0, protodata::kDrawPoints};  // won, lost, drawn
    const int added = kPoints[static_cast<int>(result)];
    // The record of two friends already includes this game; other players have no record.
    box.monthly->SetText(std::to_string(std::max(0, monthly - added)));
    box.added->SetText(engine::Format("+{0}", added));
    box.daily->SetText(engine::Format("STREAK: {0}", daily));
    box.winner->SetActive(result == GameResult::Win);
}

void FriendGameResultPanel::OnStart() {
    if (TutorialManager::IsTutorialWithIdActive("Buddy_Bot"))
        TutorialManager::Instance().FinishCurrentTutorial();
}

}  // namespace braxel
