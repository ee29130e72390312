#pragma once

#include "economy/rewards/package_service.h"
#include "economy/screens/packages/package_animation.h"
#include "economy/screens/rewards/game_reward_panel_item.h"
#include "onboarding/tutorial_manager.h"
#include "ui/panels/fading_panel.h"

namespace braxel {

// Opens a package: its contents come out of the box one by one.
class PackageRewardPanel : public engine::Component, public IPackageReward {
public:
    engine::Event<> OnClose;

    void SetReward(const std::vector<protodata::PackageRewardData>& rewards, int cid) override;

    void OnStart() override;

private:
    void Rise(engine::Object& slot, float delay);
    void ShowCollectButton(float delay);
    void OnCollectBtn();

    engine::Ref<FadingPanel> fading_ = Bind(".");
    engine::Ref<PackageAnimation> box_ = Bind("Box");
    engine::Ref<engine::Object> m_RewardParent = Bind("m_RewardParent");
    engine::Ref<engine::Object> m_RewardPrefab = Bind("m_RewardPrefab");
    engine::Ref<engine::Button> m_CollectBtn = Bind("m_CollectBtn");
};

}  // namespace braxel
