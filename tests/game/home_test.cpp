#include "tests/game/home.h"
#include "chess/records/history_game_repository.h"
#include "chess/records/playing_game_repository.h"
#include "economy/skins/skin_repository.h"
#include "player/player_skin_repository.h"
#include "player/system_setting_repository.h"
#include "social/friends/friends_repository.h"

namespace braxel {
namespace {

TEST_F(Home, EverythingArrivesAndChangesStay) {
    ASSERT_TRUE(IsSignedIn());
    auto& playing = PlayingGameRepository::Instance();
    ASSERT_GT(playing.Games().Count(), 0);
    EXPECT_GT(HistoryGameRepository::Instance().Games().Count(), 0);
    EXPECT_GT(FriendsRepository::Instance().m_FriendLists.Count(), 0);
    EXPECT_GT(SkinRepository::Instance().m_SkinData.Count(), 0);
    EXPECT_TRUE(PlayerSkinRepository::Instance().Get());
    EXPECT_TRUE(SystemSettingRepository::Instance().HasArrived());
    for (const auto& [id, game] : playing.Games())
        EXPECT_NE(game->SelfColor() == 8, game->BlackUserUid == Player()->UID);

    PlayerRepository::Instance().UpdateNickName("Wanderer", [](auto) {});
    PlayerRepository::Instance().UpdateCountry("FR");
    PlayerRepository::Instance().SetCurrentChooseMode(protodata::FAST);
    ASSERT_TRUE(driver.StepUntil([] { return bool(Player()->IsChangeName); }));

    const PlayerPtr before = Player();
    const GamePtr game = playing.Get(playing.GetGameList().front());
    ASSERT_TRUE(SignInAgain());
    EXPECT_EQ(Player()->NickName.Value(), "Wanderer");
    EXPECT_EQ(Player()->Country.Value(), "FR");
    EXPECT_EQ(Player()->LastGameType, protodata::FAST);
    EXPECT_EQ(Player()->HeadIcon, before->HeadIcon);
    // Open screens keep the old objects.
    EXPECT_NE(playing.Get(game->GameID), game);
}

}  // namespace
}  // namespace braxel
