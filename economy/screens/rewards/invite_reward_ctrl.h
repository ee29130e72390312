#pragma once

#include "economy/screens/rewards/item_picture.h"
#include "engine/render/group.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// One step of the rewards for inviting friends: `m_Cid` names its row in the table "InviteReward".
class InviteRewardCtrl : public engine::Component {
public:
    void OnStart() override;

private:
    void OnInviteTimeChange();

    int m_Cid = Value("m_Cid", 0);
    engine::Ref<ItemPicture> picture_ = Bind("Picture");
    engine::Ref<engine::Group> pictureGroup_ = Bind("Picture");
    engine::Ref<engine::Label> m_Count = Bind("m_Count");
    engine::Ref<engine::Label> m_Friends = Bind("m_Friends");
    engine::Ref<engine::Object> m_Lock = Bind("m_Lock");
    engine::Ref<engine::Object> m_Unlock = Bind("m_Unlock");
    engine::Ref<engine::Button> claimBtn_ = Bind("ClaimBtn");
    engine::Ref<engine::Object> m_Geted = Bind("m_Geted");
};

}  // namespace braxel
