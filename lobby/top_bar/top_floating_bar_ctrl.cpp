#include "lobby/top_bar/top_floating_bar_ctrl.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"
#include "lobby/rewards/lobby_rewards_animation_manager.h"
#include "player/player_repository.h"
#include "ui/kit/number_text.h"

namespace braxel {

REGISTER_COMPONENT(TopFloatingBarCtrl);

void TopFloatingBarCtrl::OnCreate() {
    player_ = PlayerRepository::Instance().Get();
    player_->Exp.ValueChanged.Add(this, &TopFloatingBarCtrl::RefreshLevel);
    player_->NickName.ValueChanged.Add(this, &TopFloatingBarCtrl::RefreshName);
    using Rewards = LobbyRewardsAnimationManager;
    Rewards::OnRewardsAnimationStarted.Add(this, &TopFloatingBarCtrl::InitializeVariables);
    Rewards::OnCoinAdded.Add(this, &TopFloatingBarCtrl::OnCoinAdded);
    Rewards::OnDiamondAdded.Add(this, &TopFloatingBarCtrl::OnDiamondAdded);
    // The flying items may add up to less than the earned amount.
    Rewards::OnRewardsAnimationEnded.Add(this, [this] {
        coins_.target = player_->Gold;
        diamonds_.target = player_->Diamonds;
    });
    GetObject().SetActive(false);
}

void TopFloatingBarCtrl::InitializeVariables() {
    const EarnedRewards& earned = EarnedRewards::Get();
    coins_.Begin(player_->Gold - earned.CoinsEarned);
    diamonds_.Begin(player_->Diamonds - earned.DiamondsEarned);
    m_TxtCoin->SetText(ToItemNumString(coins_.shown));
    m_TxtGem->SetText(ToItemNumString(diamonds_.shown));
}

void TopFloatingBarCtrl::OnCoinAdded(int value) {
    coinAnimator->Play();
    coinTextAnimator->Play();
    Land(coins_, value, player_->Gold);
}

void TopFloatingBarCtrl::OnDiamondAdded(int value) {
    diamondAnimator->Play();
    diamondTextAnimator->Play();
    Land(diamonds_, value, player_->Diamonds);
}

void TopFloatingBarCtrl::Land(Count& count, int value, int balance) {
    if (sfxCalls++ % 2 != 0) AudioMgr::Instance().PlayEffect("V2/Rewards/coins_calculating");
    count.target = value == LobbyRewardsAnimationManager::kLast ? balance : count.target + value;
    count.started = engine::Clock::Get().GameTime();
}

bool TopFloatingBarCtrl::Count::Follow(double now) {
    if (shown == target) return false;
    const double share = std::clamp((now - started) / kSeconds, 0.0, 1.0);
    const int next = shown + static_cast<int>((target - shown) * share);
    return std::exchange(shown, next) != next;
}

void TopFloatingBarCtrl::OnUpdate() {
    const double now = engine::Clock::Get().GameTime();
    if (coins_.Follow(now)) m_TxtCoin->SetText(ToItemNumString(coins_.shown));
    if (diamonds_.Follow(now)) m_TxtGem->SetText(ToItemNumString(diamonds_.shown));
}

}  // namespace braxel
