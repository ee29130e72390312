#include "social/social.h"

#include "net/login/login_data.h"
#include "net/msg_hander.h"
#include "social/friends/friends_repository.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/ui_tip_panel.h"

namespace braxel {

using namespace protodata;

void StartSocial() {
    const auto friends = []() -> FriendsRepository& { return FriendsRepository::Instance(); };
    LoginData::On([=](const S2C_139_get_friend_list& reply) { friends().InitFriendList(reply); });
    LoginData::On(
        [=](const S2C_135_get_add_friend_request_list& reply) { friends().InitFriendRequests(reply); });
    LoginData::On([=](const S2C_209_get_add_friend_log& reply) { friends().InitGetAddFriendLog(reply); });

    MsgHander::On([=](const S2C_133_add_friend_notify& notify) {
        if (notify.has_data()) friends().AddFriendRequest(notify);
    });
    MsgHander::On([=](const S2C_143_confirm_add_friend_notify& notify) {
        if (!notify.agree()) return;
        FriendData data;
        data.set_uid(notify.uid());
        data.set_head(notify.head());
        data.set_nickname(notify.nickname());
        data.set_country(notify.country());
        data.set_level(1);
        friends().AddFriend(data);
    });
    MsgHander::On([=](const S2C_167_remove_friend_notify& notify) { friends().DeleteFriend(notify.uid()); });
    MsgHander::On([=](const S2C_339_update_friend_data_notify& notify) {
        if (notify.has_data()) friends().AddFriend(notify.data());
    });
    MsgHander::OnError(CODE_111_FRIEND_NEEDED_BEFORE_CREATING_SQUAD, [](const Message&) {
        PanelMgr::Instance()
            .OpenPanel<UITipPanel>("UITipPanel")
            ->SetInfo(Enum_Tip::errorTipOK, "Friends needed before creating Squad!");
    });
}

}  // namespace braxel
