#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "protocol/chess.pb.h"
#include "tests/server/client.h"

namespace server {
namespace {

using namespace protodata;

// Solves every puzzle and claims every stage as the client does, up to the pause after the last one.
TEST(Ladder, LeadsFromTheFirstStageToTheLastAndOpensItAgain) {
    std::atomic<std::int64_t> now = 1'800'000'000;
    Options options = TestOptions();
    options.now = [&now] { return now.load(); };
    RunningServer running(options);
    Client client(running.server.GamePort());
    client.SignIn();
    const auto account = [&] {
        return client.Ask<S2C_31_get_account_data>(C2S_30_get_account_data()).userdata();
    };

    EXPECT_NE(client.Ask<S2C_313_get_boss_progress_reward>(C2S_312_get_boss_progress_reward()).errorcode(),
              CODE_0_OK);
    int puzzles = 0, tier = 7;
    S2C_313_get_boss_progress_reward reward;
    while (reward.puzzlecd() == 0) {
        while (client.Ask<S2C_265_boss_progress_log>(C2S_264_boss_progress_log()).errorcode() == CODE_0_OK)
            ++puzzles;
        reward = client.Ask<S2C_313_get_boss_progress_reward>(C2S_312_get_boss_progress_reward());
        ASSERT_EQ(reward.errorcode(), CODE_0_OK);
        EXPECT_LE(reward.bosstier(), tier);
        tier = reward.bosstier();
    }
    EXPECT_EQ(tier, 1);
    EXPECT_GT(puzzles, 60);
    now = reward.puzzlecd();
    EXPECT_EQ(client.Ask<S2C_267_get_final_boss_stages>(C2S_266_get_final_boss_stages()).puzzles_size(), 9);
    EXPECT_EQ(account().puzzlecd(), 0);
    EXPECT_EQ(account().bosspuzzle(), 0);
}

}  // namespace
}  // namespace server
