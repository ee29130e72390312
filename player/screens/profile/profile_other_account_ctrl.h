#pragma once

#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "player/profile_entity.h"
#include "ui/kit/avatar.h"

namespace braxel {

// The top of another player's profile, with a button for friend requests.
class ProfileOtherAccountCtrl : public engine::Component {
public:
    void RefreshContent(const ProfilePtr& profile);

    void OnCreate() override;

private:
    void ShowFriendState();
    void OnAddFriend();

    engine::Ref<Avatar> avatar_ = Bind("Avatar");
    engine::Ref<engine::Label> m_PlayerName = Bind("m_PlayerName");
    engine::Ref<engine::Image> m_CountryFlag = Bind("m_CountryFlag");
    engine::Ref<engine::Label> m_FriendNum = Bind("m_FriendNum");
    engine::Ref<engine::Object> m_IsFriend = Bind("m_IsFriend");
    engine::Ref<engine::Object> m_Requested = Bind("m_Requested");
    engine::Ref<engine::Object> requestedIcon_ = Bind("m_Requested/Content/Icon");
    engine::Ref<engine::Button> m_AddFriendBtn = Bind("m_AddFriendBtn");
    std::int64_t m_UID = 0;
};

}  // namespace braxel
