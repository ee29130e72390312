#include "economy/screens/train/tree_house_reward_ctrl.h"

#include "engine/scene/component_types.h"
#include "framework/config/confige_mgr.h"
#include "ui/kit/ui_load.h"

namespace braxel {
namespace {

UILoad::Sprite IconOf(int cid) {
    return UILoad::GetItemTypeIcon(ConfigeMgr::Instance().m_TrainConfigs.At(cid).Item_1);
}

}  // namespace

REGISTER_COMPONENT(TreeHouseRewardCtrl);

void TreeHouseRewardCtrl::SetLeft(int cid) {
    m_LeftCid = cid;
    m_LeftIcon->SetSprite(IconOf(cid));
}

void TreeHouseRewardCtrl::SetRight(int cid) {
    m_RightCid = cid;
    m_RightIcon->SetSprite(IconOf(cid));
}

}  // namespace braxel
