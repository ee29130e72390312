#include "economy/screens/rewards/package_reward_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/audio/audio_mgr.h"
#include "framework/audio/handheld_mgr.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "framework/tutorial_progress.h"
#include "player/player_service.h"
#include "ui/animation/motion.h"
#include "ui/kit/ui_load.h"

namespace braxel {

using engine::Tween;

REGISTER_COMPONENT(PackageRewardPanel);

namespace {

int ItemOf(const protodata::PackageRewardData& reward) {
    constexpr int kExperience = 300001;
    switch (reward.type()) {
        case protodata::Gold:
            return PlayerService::Coins;
        case protodata::Diamond:
            return PlayerService::Gems;
        case protodata::EXP:
            return kExperience;
        default:
            return reward.skinid();
    }
}

}  // namespace

void PackageRewardPanel::OnStart() {
    m_CollectBtn->onClick.Add(this, &PackageRewardPanel::OnCollectBtn);
    TutorialManager::OnActionTriggered.Add(this, [this](TutorialManager::ActionType action) {
        if (action == TutorialManager::ActionType::CollectPackageRewards) OnCollectBtn();
    });
}

void PackageRewardPanel::SetReward(const std::vector<protodata::PackageRewardData>& rewards, int cid) {
    AudioMgr::Instance().PlayEffect("reward_pop_up");
    AudioMgr::Instance().PlayEffect("V4/package_opens");
    const PackageConfig* package = ConfigeMgr::Instance().m_PackageConfigs.Find(cid);
    StartRoutine(Open(package ? package->image : "Gold"));

    constexpr float kFirst = 0.6f, kNext = 0.25f;
    float delay = kFirst;
    for (const protodata::PackageRewardData& reward : rewards) {
        engine::Object& item = m_RewardPrefab->Copy(m_RewardParent);
        item.SetActive(true);
        item.GetInChildren<GameRewardPanelItem>(engine::Inactive::Include)
            ->Set(ItemOf(reward), reward.index(), delay);
        delay += kNext;
    }
}

// The closed box jumps once before it opens.
engine::Routine PackageRewardPanel::Open(std::string image) {
    constexpr float kJump = 0.35f, kButton = 0.5f;
    m_CollectBtn->SetInteractable(false);
    m_CollectBtn->GetObject().SetActive(false);
    light_->SetActive(false);
    box_->SetSprite(UILoad::GetPackageSprite(image, false));
    box_->GetTransform().SetLocalScale(0.01f);
    co_await Tween::Scale(box_, 1, kJump).SetEase(kPop);
    Tween::ShakeRotation(box_, 0.2f, {{0, 0, 12}, 20});
    co_await engine::Seconds{0.2f};
    box_->SetSprite(UILoad::GetPackageSprite(image, true));
    light_->SetActive(true);
    confettiPS->Play();
    HandheldMgr::VibrateSuccess();
    m_CollectBtn->GetObject().SetActive(true);
    m_CollectBtn->GetTransform().SetLocalScale(0.01f);
    Tween::Scale(m_CollectBtn, 1, kJump).SetEase(kPop);
    co_await engine::Seconds{kButton};
    m_CollectBtn->SetInteractable(true);
}

void PackageRewardPanel::OnCollectBtn() {
    if (TutorialManager::MatchesTutorialVersion() &&
        Braxel::PlayerService().GetTutorialProgress() == TutorialProgress::kCollectionShown) {
        TutorialManager::Instance().PlayTutorial("Level_3_Quests_2");
    }
    HandheldMgr::VibrateHeavey();
    OnClose.Raise();
    fading_->Close();
}

}  // namespace braxel
