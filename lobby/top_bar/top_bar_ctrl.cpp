#include "lobby/top_bar/top_bar_ctrl.h"

#include "economy/train/train_repository.h"
#include "economy/train/train_service.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/braxel.h"
#include "lobby/lobby_panel.h"
#include "lobby/rewards/lobby_rewards_animation_manager.h"
#include "onboarding/tutorial_manager.h"
#include "player/player_repository.h"
#include "player/player_service.h"
#include "player/profile_service.h"
#include "ui/kit/number_text.h"
#include "ui/kit/pointer_trigger_listener.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using engine::PointerEvent;

REGISTER_COMPONENT(TopBarCtrl);

// Subscribes for its whole lifetime, so that it is up to date when it is shown.
void TopBarCtrl::OnCreate() {
    player_ = PlayerRepository::Instance().Get();
    for (const auto& label : {m_TxtLevel, m_TxtName}) {
        PointerTriggerListener::Get(label->GetObject()).onClick.Add(this, [this](PointerEvent&) {
            OnClickLevel();
        });
    }
    PointerTriggerListener::Get(*m_Currency).onClick.Add(this, [this](PointerEvent&) { OnClickCurrency(); });

    player_->Exp.ValueChanged.Add(this, &TopBarCtrl::RefreshLevel);
    player_->Gold.ValueChanged.Add(this, &TopBarCtrl::RefreshGold);
    player_->Diamonds.ValueChanged.Add(this, &TopBarCtrl::RefreshDiamond);
    player_->NickName.ValueChanged.Add(this, &TopBarCtrl::RefreshName);
    TrainRepository::Instance().m_StatusList.CollectionChanged.Add(
        this, [this](const auto&) { OnDotTrainChange(); });
    OnDotTrainChange();

    LobbyRewardsAnimationManager::OnRewardsAnimationStarted.Add(this,
                                                                [this] { GetObject().SetActive(false); });
    LobbyRewardsAnimationManager::OnRewardsAnimationEnded.Add(this, [this] { GetObject().SetActive(true); });
    TutorialManager::OnActionTriggered.Add(this, [this](TutorialManager::ActionType action) {
        if (action == TutorialManager::ActionType::OpenProfile)
            Braxel::ProfileService().ShowProfilePanel(player_->UID);
    });
}

void TopBarCtrl::RefreshName() {
    m_TxtName->SetText(player_->NickName);
}

void TopBarCtrl::RefreshLevel() {
    m_TxtLevel->SetText(std::to_string(player_->Level()));
    m_LevelProgress->SetFillAmount(player_->UpgradeLevelProgress());
    const bool isMax = Braxel::PlayerService().IsMaxLevelNow();
    m_LevelProgress->GetObject().SetActive(!isMax);
    img_levelMax->GetObject().SetActive(isMax);
}

void TopBarCtrl::RefreshGold() {
    m_TxtCoin->SetText(ToItemNumString(player_->Gold));
}

void TopBarCtrl::RefreshDiamond() {
    m_TxtGem->SetText(ToItemNumString(player_->Diamonds));
}

bool TopBarCtrl::IsProfileDisabled() const {
    constexpr int kFirstLevel = 4;
    return TutorialManager::MatchesTutorialVersion() && player_->Level() < kFirstLevel;
}

void TopBarCtrl::OnClickLevel() {
    if (!IsProfileDisabled()) Braxel::ProfileService().ShowProfilePanel(player_->UID);
}

void TopBarCtrl::OnClickCurrency() {
    const auto lobby = PanelMgr::Instance().GetPanel<LobbyPanel>("LobbyPanel");
    if (lobby && !IsProfileDisabled()) lobby->m_MarketBtn->SetOn(true);
}

void TopBarCtrl::OnDotTrainChange() {
    if (!IsProfileDisabled()) m_DotTrain->SetActive(Braxel::TrainService().HasAnyCanGet());
}

}  // namespace braxel
