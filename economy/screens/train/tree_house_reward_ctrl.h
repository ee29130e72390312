#pragma once

#include "engine/render/image.h"

namespace braxel {

// Icons of the two rewards of a tier. Their cids are stops of the train, whose first reward is shown.
// No screen uses it yet.
class TreeHouseRewardCtrl : public engine::Component {
public:
    void SetTier(int tier) { m_Tier = tier; }
    void SetLeft(int cid);
    void SetRight(int cid);

    int m_Tier = 0;
    int m_LeftCid = 0;
    int m_RightCid = 0;

private:
    engine::Ref<engine::Image> m_LeftIcon = Bind("m_LeftIcon");
    engine::Ref<engine::Image> m_RightIcon = Bind("m_RightIcon");
};

}  // namespace braxel
