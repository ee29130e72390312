#include "economy/rewards/package_service.h"

#include "economy/skins/skin_service.h"
#include "framework/braxel.h"
#include "player/player_repository.h"
#include "social/notices/notify_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using namespace protodata;

PackageService& Braxel::PackageService() {
    static braxel::PackageService service;
    return service;
}

void PackageService::PackageRewardDistribute(const std::vector<PackageRewardData>& rewards, int cid) {
    PlayerRepository& player = PlayerRepository::Instance();
    for (const PackageRewardData& reward : rewards) {
        switch (reward.type()) {
            case RewardType::Gold:
                player.UpdateGold(reward.index());
                break;
            case RewardType::Diamond:
                player.UpdateDiamonds(reward.index());
                break;
            case RewardType::EXP:
                player.UpdateExp(reward.index());
                break;
            case RewardType::SKIN:
                Braxel::SkinService().AddSkinChip(reward.skinid(), reward.index());
                break;
            default:
                break;
        }
    }
    Braxel::NotifyService().ShowAnswer([=] {
        PanelMgr::Instance().OpenPanel<IPackageReward>("PackageRewardPanel")->SetReward(rewards, cid);
    });
}

}  // namespace braxel
