#include "economy/market/luck_cat_service.h"

#include "economy/market/market_service.h"
#include "framework/braxel.h"
#include "framework/reminders/local_notification_service.h"
#include "framework/time_mgr.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/player_repository.h"
#include "social/notices/notify_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using namespace protodata;

LuckCatService& Braxel::LuckCatService() {
    static braxel::LuckCatService service;
    return service;
}

void LuckCatRepository::Init(const S2C_81_get_lucky_cat_status& status) {
    banks_ = {Bank{status.pigglyisgetted(), status.pigglyrefreshtime()},
              Bank{status.luckycatisgetted(), status.luckycatrefreshtime()},
              Bank{status.subluckycatisgetted(), status.subluckycatrefreshtime()}};
}

void LuckCatRepository::Refresh() {
    NetworkMgr::Instance().Send(SignedRequest<C2S_80_get_lucky_cat_status>(),
                                [this](const S2C_81_get_lucky_cat_status& status) { Init(status); });
}

std::int64_t LuckCatRepository::NextRefreshTime() const {
    std::int64_t next = 0;
    for (const Bank& bank : banks_) {
        if (bank.isTaken && (next == 0 || bank.refreshTime < next)) next = bank.refreshTime;
    }
    return next;
}

int LuckCatService::GetRefreshTime(LuckCatType type) const {
    return TimeMgr::Instance().GetOffestSeconds(LuckCatRepository::Instance().Get(type).refreshTime);
}

void LuckCatService::OpenLuckCat(LuckCatType type, std::function<void()> onEnd) {
    auto request = SignedRequest<C2S_88_open_lucky_cat>();
    request.set_getpiggly(type == LuckCatType::Piggy);
    request.set_getluckycat(type == LuckCatType::LuckCat);
    request.set_getsubluckycat(type == LuckCatType::SubLuckCat);
    NetworkMgr::Instance().Send(
        request,
        [type, onEnd](const S2C_89_open_lucky_cat& reply) {
            const char* panel = type == LuckCatType::Piggy ? "PiggyRewardPanel" : "LuckCatRewardPanel";
            Braxel::NotifyService().ShowAnswer([panel, coins = reply.gold()] {
                PanelMgr::Instance().OpenPanel<ICoinReward>(panel)->SetCoins(coins);
            });
            PlayerRepository::Instance().Get()->AddGold(reply.gold());
            LuckCatRepository::Instance().Refresh();
            if (onEnd) onEnd();
        },
        [onEnd](Error) {
            if (onEnd) onEnd();
        });
    Braxel::LocalNotificationService().TryToCancelPiggyNotification();
}

}  // namespace braxel
