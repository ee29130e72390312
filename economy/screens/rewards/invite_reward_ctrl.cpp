#include "economy/screens/rewards/invite_reward_ctrl.h"

#include "economy/rewards/reward_service.h"
#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "player/player_repository.h"

namespace braxel {

REGISTER_COMPONENT(InviteRewardCtrl);

void InviteRewardCtrl::OnStart() {
    const InviteReward* step = ConfigeMgr::Instance().m_InviteRewards.Find(m_Cid);
    if (!step) {
        engine::log::Error("There is no step {} among the rewards for inviting friends", m_Cid);
        return GetObject().SetActive(false);
    }
    m_Count->SetText(engine::Format("+{0}", step->amount));
    m_Friends->SetText(engine::Format(step->times == 1 ? "{0} friend" : "{0} friends", step->times));
    claimBtn_->onClick.Add(this, [this] { Braxel::RewardService().GetInviteReward(m_Cid); });
    const PlayerPtr player = PlayerRepository::Instance().Get();
    player->InviteTimes.ValueChanged.Add(this, &InviteRewardCtrl::OnInviteTimeChange);
    player->InviteGatedTimes.CollectionChanged.Add(this, [this](const auto&) { OnInviteTimeChange(); });
}

void InviteRewardCtrl::OnInviteTimeChange() {
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    const InviteReward& step = ConfigeMgr::Instance().m_InviteRewards.At(m_Cid);
    const bool isTaken = player.InviteGatedTimes.Contains(step.times);
    const bool isReached = isTaken || player.InviteTimes >= step.times;
    m_Geted->SetActive(isTaken);
    m_Unlock->SetActive(isReached && !isTaken);
    m_Lock->SetActive(!isReached);
    pictureGroup_->alpha = isReached ? 1 : 0.4f;
    picture_->Show(step.item_id, isReached);
}

}  // namespace braxel
