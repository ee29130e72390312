#include "player/screens/profile/profile_other_account_ctrl.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "player/levels.h"
#include "social/friends/friends_repository.h"
#include "social/friends/friends_service.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(ProfileOtherAccountCtrl);

void ProfileOtherAccountCtrl::OnCreate() {
    m_AddFriendBtn->onClick.Add(this, &ProfileOtherAccountCtrl::OnAddFriend);
    // An answer to a friend request may come while the profile is open.
    const auto follow = [this](const auto&) { ShowFriendState(); };
    FriendsRepository::Instance().m_FriendLists.CollectionChanged.Add(this, follow);
    FriendsRepository::Instance().m_RequestedLists.CollectionChanged.Add(this, follow);
}

void ProfileOtherAccountCtrl::RefreshContent(const ProfilePtr& profile) {
    const protodata::ProfileData& data = profile->Data;
    m_UID = data.uid();
    ShowFriendState();
    avatar_->Show(UILoad::GetHeadIcon(data.headicon()), data.level(),
                  data.level() < GetPlayerMaxLevel() ? std::optional(GetUpgradeLevelProgress(data.exp()))
                                                     : std::nullopt);
    m_PlayerName->SetText(data.nickname());
    m_CountryFlag->SetSprite(UILoad::LoadCountryFlag(data.country()));
    m_FriendNum->SetText(
        engine::Format(data.friendindex() == 1 ? "{0} friend" : "{0} friends", data.friendindex()));
}

void ProfileOtherAccountCtrl::ShowFriendState() {
    const FriendsService& friends = Braxel::FriendsService();
    const bool isFriend = friends.IsPlayerIsFriend(m_UID);
    const bool isRequested = !isFriend && friends.IsPlayerRequested(m_UID);
    m_IsFriend->SetActive(isFriend);
    m_Requested->SetActive(isRequested);
    m_AddFriendBtn->GetObject().SetActive(!isFriend && !isRequested);
}

void ProfileOtherAccountCtrl::OnAddFriend() {
    constexpr float kGrown = 1.12f, kSeconds = 0.2f;
    Braxel::FriendsService().ReqAddFriend(m_UID);
    ShowFriendState();
    requestedIcon_->GetTransform().SetLocalScale(kGrown);
    engine::Tween::Scale(*requestedIcon_, 1, kSeconds);
}

}  // namespace braxel
