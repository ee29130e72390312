#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "protocol/chess.pb.h"
#include "protocol/market.pb.h"
#include "protocol/quest.pb.h"
#include "tests/server/login_data.h"

namespace server {
namespace {

using namespace protodata;

class EconomyTest : public testing::Test {
protected:
    EconomyTest() : client(running.server.GamePort()) { client.SignIn(); }

    UserData Account() { return client.Ask<S2C_31_get_account_data>(C2S_30_get_account_data()).userdata(); }
    void Give(int coins) {
        running.server.Post([&world = running.server.GetWorld(), uid = client.uid, coins] {
            UserData player = world.players.Get(uid);
            player.set_coins(coins);
            world.players.Save(player);
        });
    }

    RunningServer running;
    Client client;
};

TEST_F(EconomyTest, AnOfferIsPaidAndDeliveredOnce) {
    const auto market = client.Ask<S2C_145_get_chips_market_status>(C2S_144_get_chips_market_status());
    const auto offer =
        std::find_if(market.itemlist().begin(), market.itemlist().end(),
                     [](const MarketItem& item) { return item.costcid() == 100001 && item.costvalue() > 0; });
    ASSERT_NE(offer, market.itemlist().end());
    C2S_146_buy_chips_market buy;
    buy.set_uid(offer->uid());
    Give(offer->costvalue() - 1);
    EXPECT_EQ(client.Ask<S2C_147_buy_chips_market>(buy).errorcode(), CODE_47_BUY_ITEM_COST_IS_NOT_ENOUGH);
    Give(2 * offer->costvalue());
    EXPECT_EQ(client.Ask<S2C_147_buy_chips_market>(buy).errorcode(), CODE_0_OK);
    EXPECT_EQ(client.Ask<S2C_147_buy_chips_market>(buy).errorcode(), CODE_46_MARKET_ITEM_IS_PURCHASED);
    EXPECT_EQ(Account().coins(), offer->costvalue());

    int shards = 0;
    const auto skins = client.Ask<S2C_87_get_skin_list>(C2S_86_get_skin_list());
    for (const auto& skin : skins.skinlist()) {
        if (skin.cid() == offer->cid()) shards = skin.chips();
    }
    EXPECT_EQ(shards, offer->value());
}

TEST_F(EconomyTest, OnlyUnlockedSkinsAreWorn) {
    C2S_52_select_skin wear;
    *wear.mutable_skin() = client.Ask<S2C_55_get_select_skin>(C2S_54_get_select_skin()).skin();
    EXPECT_EQ(client.Ask<S2C_53_select_skin>(wear).errorcode(), CODE_0_OK);
    wear.mutable_skin()->set_hand(500004);
    EXPECT_EQ(client.Ask<S2C_53_select_skin>(wear).errorcode(), CODE_33_SELECT_NO_UNLOCK_SKIN);
    C2S_380_set_skin_unlock_status unlock;
    unlock.set_cid(500004);
    unlock.set_unlockstatus(1);
    EXPECT_EQ(client.Ask<S2C_381_set_skin_unlock_status>(unlock).errorcode(), CODE_33_SELECT_NO_UNLOCK_SKIN);
}

TEST_F(EconomyTest, AFinishedQuestPaysOnceAndEarnsStars) {
    const auto status = [&] { return client.Ask<S2C_367_get_quest_status>(C2S_366_get_quest_status()); };
    const auto before = status();
    const auto quest = std::find_if(before.questlist().begin(), before.questlist().end(),
                                    [](const QuestData& one) { return one.puzzlelist_size() > 0; });
    ASSERT_NE(quest, before.questlist().end());
    C2S_368_get_quest_reward claim;
    claim.set_uid(quest->uid());
    EXPECT_EQ(client.Ask<S2C_369_get_quest_reward>(claim).errorcode(), CODE_126_QUEST_NOT_COMPLETED);
    C2S_398_add_quest_progress solved;
    solved.set_uid(quest->uid());
    for (int i = 0; i < quest->puzzlelist_size(); ++i) client.Ask<S2C_399_add_quest_progress>(solved);
    const int coins = Account().coins();
    const auto reward = client.Ask<S2C_369_get_quest_reward>(claim);
    ASSERT_EQ(reward.itemlist_size(), 1);
    EXPECT_EQ(Account().coins(), coins + reward.itemlist(0).index());
    EXPECT_NE(client.Ask<S2C_369_get_quest_reward>(claim).errorcode(), CODE_0_OK);
    EXPECT_EQ(status().packageindex(), before.packageindex() + 1);
}

}  // namespace
}  // namespace server
