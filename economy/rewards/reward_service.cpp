#include "economy/rewards/reward_service.h"

#include "economy/skins/skin_service.h"
#include "economy/train/train_repository.h"
#include "engine/core/log.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/player_repository.h"

namespace braxel {

using namespace protodata;

namespace {

template <class Reply>
void Book(const Reply& reply) {
    PlayerRepository& player = PlayerRepository::Instance();
    player.UpdateExp(reply.exp());
    player.UpdateGold(reply.addcoins());
    player.UpdateDiamonds(reply.adddiamonds());
    for (const auto& list : {reply.addskinlist(), reply.subaddskinlist()}) {
        for (const auto& skin : list) Braxel::SkinService().AddSkinChip(skin.skinid(), skin.addskinchips());
    }
}

template <class Items>
void BookItems(const Items& items) {
    for (const ItemData& item : items) Braxel::RewardService().RewardDistribute(item.cid(), item.index());
}

void BookLevelReward(int level, int index) {
    for (const auto& [cid, row] : ConfigeMgr::Instance().m_LevelRewards) {
        if (row.level != level) continue;
        RewardService& rewards = Braxel::RewardService();
        if (index == 0) rewards.RewardDistribute(row.Item_1_id, row.Item_1_quantity);
        if (index == 1) rewards.RewardDistribute(row.Item_2_id, row.Item_2_quantity);
        if (index == 2) rewards.RewardDistribute(row.Item_3_id, row.Item_3_quantity);
        return;
    }
}

}  // namespace

RewardService& Braxel::RewardService() {
    static braxel::RewardService service;
    return service;
}

RewardService::RewardType RewardService::GetRewardType(int itemID) {
    const int kind = std::clamp((itemID - 1) / 100000, 1, 8);
    return static_cast<RewardType>(kind * 100000 + 1);
}

void RewardService::RewardDistribute(int cid, int count) {
    switch (GetRewardType(cid)) {
        case RewardType::Coin:
            return PlayerRepository::Instance().UpdateGold(count);
        case RewardType::Diamond:
            return PlayerRepository::Instance().UpdateDiamonds(count);
        case RewardType::Exp:
            return PlayerRepository::Instance().UpdateExp(count);
        case RewardType::PieceSkin:
        case RewardType::HandSkin:
        case RewardType::EmoteSkin:
            return Braxel::SkinService().AddSkinChip(cid, count);
        case RewardType::Piggy:
        case RewardType::Package:
            return;
    }
}

void RewardService::PuzzleRewardDistribute(const S2C_313_get_boss_progress_reward& data) {
    Book(data);
}
void RewardService::LessonRewardDistribute(const S2C_417_complete_lesson& data) {
    Book(data);
}
void RewardService::LessonRewardDistribute(const S2C_421_complete_skill_star& data) {
    Book(data);
}

void RewardService::GetTrainReward(int cid, bool isLeft, std::function<void()> onRefused) {
    auto request = SignedRequest<C2S_92_get_train_reward>();
    request.set_cid(cid);
    request.set_item(isLeft ? 1 : 2);
    NetworkMgr::Instance().Send(
        request,
        [cid, isLeft](const S2C_93_get_train_reward& reply) {
            BookItems(reply.itemlist());
            TrainRepository::Instance().m_StatusList.Set(cid, {true, isLeft});
            TrainRepository::Instance().Refresh();
        },
        [cid, onRefused = std::move(onRefused)](Error error) {
            engine::log::Info("The reward of train stop {} was refused: {}", cid, Error_Name(error));
            if (onRefused) onRefused();
        });
}

void RewardService::GetInviteReward(int cid) {
    const InviteReward* step = ConfigeMgr::Instance().m_InviteRewards.Find(cid);
    const PlayerPtr player = PlayerRepository::Instance().Get();
    if (!step || player->InviteGatedTimes.Contains(step->times)) return;
    player->InviteGatedTimes.Add(step->times);
    auto request = SignedRequest<C2S_186_get_invite_friend_reward>();
    request.set_times(step->times);
    NetworkMgr::Instance().Send(
        request, [](const S2C_187_get_invite_friend_reward& reply) { BookItems(reply.itemlist()); },
        [player, times = step->times](Error error) {
            engine::log::Info("The reward for {} invitations was refused: {}", times, Error_Name(error));
            player->InviteGatedTimes.Remove(times);
        });
}

void RewardService::GetLevelReward(int level, int index, std::function<void()> onEnd) {
    auto request = SignedRequest<C2S_196_get_level_up_reward>();
    request.set_level(level);
    request.set_index(index + 1);
    NetworkMgr::Instance().Send(request, [level, index, onEnd = std::move(onEnd)] {
        PlayerRepository::Instance().Get()->GetedRewardLevel.Add(level);
        BookLevelReward(level, index);
        if (onEnd) onEnd();
    });
}

}  // namespace braxel
