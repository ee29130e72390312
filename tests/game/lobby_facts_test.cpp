#include <gmock/gmock.h>

#include "economy/economy.h"
#include "economy/skins/skin_repository.h"
#include "economy/skins/skin_service.h"
#include "economy/train/train_service.h"
#include "framework/config/confige_mgr.h"
#include "puzzles/puzzle_game_service.h"
#include "social/friends/friends_repository.h"
#include "social/friends/friends_service.h"
#include "social/social.h"
#include "tests/game/signed_in.h"

namespace braxel {
namespace {

using namespace protodata;
using testing::ElementsAre;

class LobbyFacts : public SignedIn {
protected:
    LobbyFacts() {
        StartSocial();
        StartEconomy();
    }
};

TEST_F(LobbyFacts, ThePlaceOnTheBossLadder) {
    UserData& user = *account.mutable_userdata();
    user.set_bosstier(6);
    user.set_bossstage(2);
    user.set_bosspuzzle(2);  // solved
    Login();
    const PuzzleGameService& ladder = Braxel::PuzzleGameService();
    EXPECT_EQ(ladder.GetStageProgress(7, 9), 1);
    EXPECT_EQ(ladder.GetStageProgress(6, 1), 1);
    EXPECT_EQ(ladder.GetStageProgress(6, 3), 0);
    EXPECT_EQ(ladder.GetStageProgress(5, 1), 0);
    const int puzzles = ladder.GetPuzzleMax(6, 2);
    ASSERT_GT(puzzles, 2);
    EXPECT_FLOAT_EQ(ladder.GetStageProgress(6, 2), 2.f / static_cast<float>(puzzles));
    EXPECT_EQ(ladder.GetPuzzleBossName(), "Puzzle Boss VI: #3");
    EXPECT_EQ(ladder.GetPuzzleInfo(6, 2, 99), ladder.GetPuzzleInfo(6, 2, puzzles));
    EXPECT_EQ(ladder.GetStageMax(1), 1);
}

TEST_F(LobbyFacts, TheBossReturnsWhenTheServerAnswers) {
    account.mutable_userdata()->set_bosstier(1);
    account.mutable_userdata()->set_bossstage(1);
    account.mutable_userdata()->set_bosspuzzle(9);
    account.mutable_userdata()->set_puzzlecd(5);
    Login();
    PuzzleGameService& ladder = Braxel::PuzzleGameService();
    EXPECT_EQ(ladder.GetPuzzleBossName(), "Puzzle Boss I: Regenerating...");
    ladder.UpdateFinalPuzzleStage();
    Sent<C2S_266_get_final_boss_stages>();
    S2C_267_get_final_boss_stages stages;
    stages.add_puzzles("1_1_4");
    Answer(stages);
    EXPECT_EQ(ladder.GetPuzzleBossName(), "Puzzle Boss I: #1");
    EXPECT_EQ(ladder.GetPuzzleMax(1, 1), 1);
}

TEST_F(LobbyFacts, ASkinPhaseWaitsToBeUnlocked) {
    const auto& table = ConfigeMgr::Instance().m_PieceSkinConfigs;
    const PieceSkin& second = table.At(1);
    ASSERT_EQ(second.unlock_phase, 2);
    S2C_87_get_skin_list skins;
    AccountSkinData& skin = *skins.add_skinlist();
    skin.set_cid(second.skin_id);
    skin.set_chips(second.unlock);
    skin.add_unlockstatuslist(1);
    Login({&skins});
    EXPECT_TRUE(Braxel::SkinService().HasSkinLevelsToUnlockOfType(ChipType::Piece));
    EXPECT_FALSE(Braxel::SkinService().HasSkinLevelsToUnlockOfType(ChipType::Hand));
    SkinRepository::Instance().SetSkinPhaseUnlocked(second.skin_id, 2);
    SkinRepository::Instance().SetSkinPhaseUnlocked(second.skin_id, 2);
    EXPECT_FALSE(Braxel::SkinService().HasSkinLevelsToUnlockOfType(ChipType::Piece));
    EXPECT_EQ(Sent<C2S_380_set_skin_unlock_status>().unlockstatus(), 2);
    Answer(S2C_381_set_skin_unlock_status());
    EXPECT_TRUE(IsSilent());
}

TEST_F(LobbyFacts, ATrainRewardWaitsUntilItIsTaken) {
    account.mutable_userdata()->set_exp(ConfigeMgr::Instance().m_TrainConfigs.At(2).need_exp);
    S2C_91_get_train_status status;
    for (const int stop : {1, 2}) {
        Login({&status});
        EXPECT_TRUE(Braxel::TrainService().HasAnyCanGet());
        TrainGetStatus& taken = *status.add_getstatuslist();
        taken.set_cid(stop);
        taken.set_geted(true);
    }
    Login({&status});
    EXPECT_FALSE(Braxel::TrainService().HasAnyCanGet());
}

TEST_F(LobbyFacts, FriendsComeByRequest) {
    S2C_135_get_add_friend_request_list requests;
    for (int uid = 1; uid <= 25; ++uid) requests.add_addfriendlist()->set_uid(uid);
    Login({&requests});
    S2C_133_add_friend_notify request;
    request.mutable_data()->set_uid(30);
    Notify(request);
    Notify(request);
    const auto& waiting = FriendsRepository::Instance().m_FriendRequests;
    EXPECT_EQ(waiting.Count(), 25);
    EXPECT_EQ(waiting.Keys().front(), 30);
    EXPECT_FALSE(waiting.ContainsKey(25));

    S2C_143_confirm_add_friend_notify answer;
    answer.set_uid(30);
    Notify(answer);
    EXPECT_FALSE(Braxel::FriendsService().IsPlayerIsFriend(30));
    answer.set_agree(true);
    Notify(answer);
    EXPECT_TRUE(Braxel::FriendsService().IsPlayerIsFriend(30));
    EXPECT_EQ(waiting.Count(), 24);
}

}  // namespace
}  // namespace braxel
