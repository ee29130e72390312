#include "economy/economy.h"

#include "economy/market/luck_cat_service.h"
#include "economy/market/market_repository.h"
#include "economy/quests/quest_repository.h"
#include "economy/skins/skin_repository.h"
#include "economy/train/train_repository.h"
#include "net/login/login_data.h"
#include "net/login/login_steps.h"
#include "net/msg_hander.h"

namespace braxel {

using namespace protodata;

void StartEconomy() {
    LoginSteps::Get().refreshSkins = [] { SkinRepository::Instance().Refresh(); };
    LoginData::On([](const S2C_87_get_skin_list& skins) { SkinRepository::Instance().Init(skins); });
    LoginData::On(
        [](const S2C_367_get_quest_status& quests) { QuestRepository::Instance().SetQuestStatus(quests); });
    MsgHander::On(
        [](const S2C_373_refresh_quest_status_notify&) { QuestRepository::Instance().ReqQuestStatus(); });
    LoginData::On(
        [](const S2C_81_get_lucky_cat_status& status) { LuckCatRepository::Instance().Init(status); });
    LoginData::On([](const S2C_145_get_chips_market_status& offers) {
        MarketRepository::Instance().m_Chips.Set(offers);
    });
    LoginData::On([](const S2C_149_get_package_market_status& offers) {
        MarketRepository::Instance().m_Packages.Set(offers);
    });
    LoginData::On([](const S2C_91_get_train_status& status) { TrainRepository::Instance().Init(status); });
}

}  // namespace braxel
