#include "net/login/login.h"

#include <memory>
#include <random>

#include "framework/braxel.h"
#include "framework/time_mgr.h"
#include "net/login/hot_wake_up_service.h"
#include "net/login/local_save_service.h"
#include "net/login/login_service.h"
#include "net/msg_hander.h"
#include "net/network_mgr.h"
#include "net/renewals.h"
#include "protocol/account.pb.h"
#include "protocol/system.pb.h"

namespace braxel {

using namespace protodata;

namespace {

// Returns when standings, streaks and recommendations are next renewed. This is shortly after midnight, since
// the server needs a moment for them, and at a random second, so that not all clients ask at once.
std::int64_t NextDay() {
    constexpr std::int64_t kDay = 24 * 3600;
    static const std::int64_t delay = 10 + std::random_device()() % 60;
    return ((TimeMgr::Instance().TimeStamp() - delay) / kDay + 1) * kDay + delay;
}

}  // namespace

void StartLogin() {
    NetworkMgr::Instance().savedToken = [] { return Braxel::LocalSaveService().CurrentToken(); };
    NetworkMgr::Instance().onReconnected = [] {
        Braxel::HotWakeUpService().OnReconnected();
        Braxel::LoginService().Refresh();
    };

    const auto nextDay = std::make_shared<std::int64_t>(0);
    Renewals::On(
        [nextDay] {
            if (*nextDay == 0) *nextDay = NextDay();
            return *nextDay;
        },
        [nextDay] {
            *nextDay = NextDay();
            Braxel::LoginService().Refresh();
        });

    MsgHander::On([](const S2C_1_register_data&) { Braxel::LoginService().Login(); });
    MsgHander::OnError(CODE_4_RESGITER_NULL_ACCOUNT_EXISTS,
                       [](const Message&) { Braxel::LoginService().Login(); });
    MsgHander::On([](const S2C_349_other_device_login_notify&) {
        Braxel::LoginService().SignOut(SignOutCause::OtherDevice);
    });
    // If another device has ended the login, the player has already been told.
    MsgHander::OnError(CODE_9_NOT_LOGIN,
                       [](const Message&) { Braxel::LoginService().SignOut(SignOutCause::NoProfile); });
}

}  // namespace braxel
