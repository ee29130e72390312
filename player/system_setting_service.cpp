#include "player/system_setting_service.h"

#include "chess/records/game_kinds.h"
#include "framework/braxel.h"
#include "net/login/local_save_service.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/system_setting_repository.h"

namespace braxel {

using namespace protodata;

namespace {

SystemSettingRepository& Settings() {
    return SystemSettingRepository::Instance();
}

}  // namespace

SystemSettingService& Braxel::SystemSettingService() {
    static braxel::SystemSettingService service;
    return service;
}

void SystemSettingService::UpdateSystenSettings() {
    auto request = SignedRequest<C2S_102_set_system_setting>();
    SystemSettingData& data = *request.mutable_data();
    data.set_friendgamemoveconfirmationswitch(Settings().m_FriendGameMoveConfirmationSwitch);
    data.set_livegamemoveconfirmationswitch(Settings().m_LiveGameMoveConfirmationSwitch);
    data.set_buddybotelo(Settings().m_BuddyBotElo);
    data.set_osnotificationsswitch(Settings().m_SystemNotificationSwitch);
    NetworkMgr::Instance().Send(request);
}

bool SystemSettingService::GetGameMoveConfirmationSetting(GameType type) const {
    return IsLive(type) || type == SQUAD ? Settings().m_LiveGameMoveConfirmationSwitch
                                         : Settings().m_FriendGameMoveConfirmationSwitch;
}
void SystemSettingService::SetGameMoveConfirmationSetting(GameType type, bool flag) {
    IsLive(type) ? SetLiveGameMoveConfirmation(flag) : SetFriendGameMoveConfirmation(flag);
}
void SystemSettingService::SetLiveGameMoveConfirmation(bool flag) {
    auto& isOn = Settings().m_LiveGameMoveConfirmationSwitch;
    if (!Settings().HasArrived() || isOn == flag) return;
    isOn.SetValue(flag);
    UpdateSystenSettings();
}
void SystemSettingService::SetFriendGameMoveConfirmation(bool flag) {
    auto& isOn = Settings().m_FriendGameMoveConfirmationSwitch;
    if (!Settings().HasArrived() || isOn == flag) return;
    isOn.SetValue(flag);
    UpdateSystenSettings();
}

int SystemSettingService::GetBuddyBotElo() const {
    return Settings().m_BuddyBotElo;
}
void SystemSettingService::SetBuddyBotElo(int value) {
    if (!Settings().HasArrived()) return;
    Settings().m_BuddyBotElo.SetValue(value);
    UpdateSystenSettings();
}

bool SystemSettingService::GetFriendGameShowOtherGameSetting() const {
    return Settings().m_FriendGameShowOtherGameSwitch;
}
void SystemSettingService::SetFriendGameShowOtherGameSetting(bool flag) {
    Settings().m_FriendGameShowOtherGameSwitch.SetValue(flag);
}

void SystemSettingService::SetSystemNotification(bool value) {
    if (!Settings().HasArrived()) return;
    Settings().m_SystemNotificationSwitch.SetValue(value);
    UpdateSystenSettings();
    Braxel::LocalSaveService().GetSetting<MusicSetting>().IsOn().SetValue(value);
}

}  // namespace braxel
