#pragma once

#include "academy/tutorial/tutorial_manager.h"
#include "economy/rewards/package_service.h"
#include "economy/screens/rewards/game_reward_panel_item.h"
#include "engine/anim/particle_system.h"
#include "ui/panels/fading_panel.h"

namespace braxel {

// Opens a package: its lid flies off in a beam of light, and what it held comes out piece by piece.
class PackageRewardPanel : public engine::Component, public IPackageReward {
public:
    engine::Event<> OnClose;

    void SetReward(const std::vector<protodata::PackageRewardData>& rewards, int cid) override;

    void OnStart() override;

private:
    engine::Routine Open(std::string image);
    void OnCollectBtn();

    engine::Ref<FadingPanel> fading_ = Bind(".");
    engine::Ref<engine::Image> box_ = Bind("Box");
    engine::Ref<engine::Object> light_ = Bind("Light");
    engine::Ref<engine::ParticleSystem> confettiPS = Bind("confettiPS");
    engine::Ref<engine::Object> m_RewardParent = Bind("m_RewardParent");
    engine::Ref<engine::Object> m_RewardPrefab = Bind("m_RewardPrefab");
    engine::Ref<engine::Button> m_CollectBtn = Bind("m_CollectBtn");
};

}  // namespace braxel
