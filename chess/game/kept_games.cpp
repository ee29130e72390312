#include "chess/game/kept_games.h"

#include "chess/game/game_dialogs.h"
#include "chess/game/game_mgr.h"
#include "chess/records/collecttion_game_repository.h"
#include "chess/records/history_game_repository.h"
#include "chess/records/pin_game_repository.h"
#include "chess/records/playing_game_repository.h"
#include "chess/rules/piece.h"
#include "economy/skins/skin_service.h"
#include "engine/core/log.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/error_messages.h"
#include "player/player_repository.h"
#include "protocol/limits.h"
#include "social/friends/friends_repository.h"
#include "social/friends/friends_service.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/ui_tip_panel.h"

namespace braxel {

using namespace protodata;

namespace {

// Finished, saved and pinned games have separate records, even of the same game.
void SetKept(std::int64_t gameID, ObservableProperty<bool> GameEntity::*mark, bool value) {
    const std::initializer_list<const IGameRepository*> repositories = {
        &HistoryGameRepository::Instance(), &CollecttionGameRepository::Instance(),
        &PinGameRepository::Instance()};
    for (const IGameRepository* repository : repositories) {
        if (const GamePtr game = repository->Get(gameID)) ((*game).*mark).SetValue(value);
    }
    // A game that was opened from a squad's chat is in none of them.
    if (const GamePtr shown = GameMgr::Instance().ShownRecord(gameID)) ((*shown).*mark).SetValue(value);
}

void AddSaved(int count) {
    auto& total = CollecttionGameRepository::Instance().m_TotalNum;
    total.SetValue(total + count);
}

}  // namespace

// ---- Rewards

void KeptGames::FetchGameReward(std::int64_t gameID) {
    NetworkMgr::Instance().Send(SignedRequest<C2S_56_get_game_reward>(gameID));
}

void KeptGames::GameRewardDistribute(const S2C_57_get_game_reward& reward) {
    auto& playing = PlayingGameRepository::Instance();
    const GamePtr game = playing.Get(reward.uid());
    if (!game || game->IsReward) return;

    PlayerRepository& player = PlayerRepository::Instance();
    player.UpdateExp(reward.exp());
    game->RewardData.SetValue(reward);
    game->IsReward.SetValue(true);  // makes the screen show the result
    player.UpdateGold(reward.addcoins());
    player.UpdateDiamonds(reward.adddiamonds());
    for (const auto& list : {reward.addskinlist(), reward.subaddskinlist()}) {
        for (const AddSkinData& skin : list) {
            Braxel::SkinService().AddSkinChip(skin.skinid(), skin.addskinchips());
        }
    }
    const float rating = game->SelfColor() == Piece::White ? reward.whiteeloscore() : reward.blackeloscore();
    if (reward.gametype() == SLOW) player.UpdateSlowElo(rating);
    if (reward.gametype() == FAST) player.UpdateFastElo(rating);

    GameSettlemenmtLog log;
    log.set_addexp(reward.exp());
    log.set_nowexp(player.Get()->Exp);
    log.set_whiteaddelo(reward.whiteeloscore());
    log.set_blackaddelo(reward.blackeloscore());
    game->SettlemenmtLog.SetValue(log);

    // The score between the two friends has changed.
    const bool isFriend =
        game->GameType == FRIEND && Braxel::FriendsService().IsPlayerIsFriend(game->OpponentUserUid());
    if (isFriend || game->GameType == FRIENDAI) FriendsRepository::Instance().Refresh();

    playing.Remove(reward.uid());
    HistoryGameRepository::Instance().Save(game);
}

// ---- Saved games

void KeptGames::SaveGame(const GamePtr& game) {
    if (!game->Collected && CollecttionGameRepository::Instance().m_TotalNum >= kMaxSavedGames) {
        return ShowError(CODE_124_SAVE_GAME_IS_MAX);
    }
    PanelMgr::Instance()
        .OpenPanel<ISavedGameCard>(game->Collected ? "GameSavesRemovePanel" : "GameSavesAddPanel")
        ->SetData(game);
}

void KeptGames::CollectionGame(std::int64_t gameID, const std::string& title, OnDone onDone,
                               OnRefused onRefused) {
    auto request = SignedRequest<C2S_108_collection_game>(gameID);
    request.set_title(title);
    NetworkMgr::Instance().Send(
        request,
        [gameID, onDone] {
            SetKept(gameID, &GameEntity::Collected, true);
            AddSaved(1);
            if (onDone) onDone();
        },
        [gameID, onRefused](Error error) {
            SetKept(gameID, &GameEntity::Collected, false);
            if (onRefused) onRefused(error);
        });
}

void KeptGames::UncollectionGame(std::int64_t gameID, OnDone onDone, OnRefused onRefused) {
    NetworkMgr::Instance().Send(
        SignedRequest<C2S_110_uncollection_game>(gameID),
        [gameID, onDone] {
            SetKept(gameID, &GameEntity::Collected, false);
            SetKept(gameID, &GameEntity::Pinned, false);
            AddSaved(-1);
            if (onDone) onDone();
        },
        [onRefused](Error error) {
            if (onRefused) onRefused(error);
        });
}

void KeptGames::PinGame(std::int64_t gameID, OnDone onDone, OnRefused onRefused) {
    NetworkMgr::Instance().Send(
        SignedRequest<C2S_114_pinned_collection_game>(gameID),
        [gameID, onDone] {
            SetKept(gameID, &GameEntity::Pinned, true);
            if (onDone) onDone();
        },
        [onRefused](Error error) {
            if (onRefused) onRefused(error);
            ShowError(error);
            engine::log::Info("PinGame: {}", Error_Name(error));
        });
}

void KeptGames::UnpinGame(std::int64_t gameID, OnDone onDone, OnRefused onRefused) {
    NetworkMgr::Instance().Send(
        SignedRequest<C2S_118_unpinned_collection_game>(gameID),
        [gameID, onDone] {
            SetKept(gameID, &GameEntity::Pinned, false);
            if (onDone) onDone();
        },
        [onRefused](Error error) {
            if (onRefused) onRefused(error);
            engine::log::Info("UnpinGame: {}", Error_Name(error));
        });
}

bool KeptGames::CanLeaveEmote(const GameEntity& game) const {
    const std::int64_t self = PlayerRepository::Instance().Get()->UID;
    if (self == game.OwnerUID || self == game.WhiteUserUid || self == game.BlackUserUid) return false;
    return std::ranges::count(game.LeaveEmoteList.Items(), self, &protodata::LeaveEmote::playeruid) == 0;
}

void KeptGames::LeaveEmote(const GamePtr& game, int emoteID) {
    const auto& player = PlayerRepository::Instance().Get();
    protodata::LeaveEmote left;
    left.set_playeruid(player->UID);
    left.set_playername(player->NickName);
    left.set_emoteid(emoteID);
    left.set_country(player->Country);
    game->LeaveEmoteIndex.SetValue(game->LeaveEmoteIndex + 1);
    game->LeaveEmoteList.Add(left);

    auto request = SignedRequest<C2S_360_leave_emote_to_game>(game->GameID);
    request.set_emoteid(emoteID);
    NetworkMgr::Instance().Send(request, {}, [game, left](Error error) {
        engine::log::Info("LeaveEmote: {}", Error_Name(error));
        if (game->LeaveEmoteList.Remove(left)) game->LeaveEmoteIndex.SetValue(game->LeaveEmoteIndex - 1);
        UITipPanel::Say("Your emote could not be left on this game.");
    });
}

}  // namespace braxel
