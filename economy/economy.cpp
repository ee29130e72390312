#include "economy/economy.h"

#include "economy/market/luck_cat_service.h"
#include "economy/market/market_repository.h"
#include "economy/quests/quest_repository.h"
#include "economy/skins/skin_repository.h"
#include "economy/train/train_repository.h"
#include "net/login/login_data.h"
#include "net/login/login_steps.h"
#include "net/msg_hander.h"
#include "net/renewals.h"

namespace braxel {

using namespace protodata;

namespace {

// Rebuilds the tiles of an open page only if the offers have changed, not after every reconnection.
template <class Status>
void FollowMarket(MarketOffers MarketRepository::*list) {
    LoginData::On([list](const Status& status) {
        MarketOffers& offers = MarketRepository::Instance().*list;
        const bool areOthers = status.refreshtime() != offers.RefreshTime();
        offers.Set(status);
        if (areOthers) offers.onChange.Raise();
    });
}

}  // namespace

void StartEconomy() {
    LoginSteps::Get().refreshSkins = [] { SkinRepository::Instance().Refresh(); };
    LoginData::On([](const S2C_87_get_skin_list& skins) { SkinRepository::Instance().Init(skins); });
    LoginData::On(
        [](const S2C_367_get_quest_status& quests) { QuestRepository::Instance().SetQuestStatus(quests); });
    MsgHander::On(
        [](const S2C_373_refresh_quest_status_notify&) { QuestRepository::Instance().ReqQuestStatus(); });
    LoginData::On(
        [](const S2C_81_get_lucky_cat_status& status) { LuckCatRepository::Instance().Init(status); });
    FollowMarket<S2C_145_get_chips_market_status>(&MarketRepository::m_Chips);
    FollowMarket<S2C_149_get_package_market_status>(&MarketRepository::m_Packages);
    LoginData::On([](const S2C_91_get_train_status& status) { TrainRepository::Instance().Init(status); });

    Renewals::On([] { return QuestRepository::Instance().m_RefreshTime; },
                 [] { QuestRepository::Instance().ReqQuestStatus(); });
    Renewals::On([] { return MarketRepository::Instance().m_Chips.RefreshTime(); },
                 [] { MarketRepository::Instance().RefreshChipItems(); });
    Renewals::On([] { return MarketRepository::Instance().m_Packages.RefreshTime(); },
                 [] { MarketRepository::Instance().RefreshPackageItems(); });
    Renewals::On([] { return LuckCatRepository::Instance().NextRefreshTime(); },
                 [] { LuckCatRepository::Instance().Refresh(); });
}

}  // namespace braxel
