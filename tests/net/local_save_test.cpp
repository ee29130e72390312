#include "tests/net/online.h"

namespace braxel {
namespace {

using namespace protodata;

class LocalSave : public Online {
protected:
    std::string Saved() const {
        const LocalSaveService stored;
        std::string tokens;
        for (std::int64_t token = 1; token < 10; ++token) {
            const LoginEntity* login = stored.GetLogin(token);
            if (!login) continue;
            tokens += std::to_string(token);
            if (login->m_CurrentUse) tokens += '*';
        }
        return tokens;
    }
    LocalSaveService& service = Braxel::LocalSaveService();
};

TEST_F(LocalSave, EachAccountIsStoredOnceAndEveryChangeAtOnce) {
    int changes = 0;
    connections += service.onUseLoginChange.Add([&] { ++changes; });
    service.SaveLogin(1, DEVICE, "device", "");
    service.SaveLogin(2, DEVICE, "device", "");
    EXPECT_EQ(Saved(), "2*");
    service.SaveLogin(3, INSIDE, "ada", "");
    EXPECT_EQ(Saved(), "3*");
    service.SaveLogin(4, GOOGLE, "Ada \"L.\"", "g-1");
    service.SaveLogin(5, APPLE, "Ada", "a-1");
    EXPECT_EQ(Saved(), "345*");
    service.SaveLogin(6, GOOGLE, "Ada", "g-1");
    EXPECT_EQ(Saved(), "356*");

    changes = 0;
    service.SwitchCurrentUseLogin(6);
    service.SwitchCurrentUseLogin(9);
    EXPECT_EQ(changes, 0);
    service.SwitchCurrentUseLogin(5);
    EXPECT_EQ(Saved(), "35*6");
    EXPECT_EQ(service.GetLogins().size(), 2u);
    EXPECT_EQ(service.GetLogins()[0].m_Token, 5);
    service.DeleteCurrentUseLogin();
    EXPECT_EQ(Saved(), "36");
    service.RemoveLogin(3);
    service.RemoveLogin(6);
}

TEST_F(LocalSave, OnlyTheNewestLoginOfAProfileIsKept) {
    service.SaveLogin(1, DEVICE, "device", "");
    service.KnowPlayer(11, "Ada");
    service.SaveLogin(2, GOOGLE, "Grace", "g-1");
    service.KnowPlayer(12, "Grace");
    service.SaveLogin(3, APPLE, "Grace", "a-1");
    service.KnowPlayer(12, "Grace");
    EXPECT_EQ(Saved(), "13*");
    EXPECT_EQ(LocalSaveService().GetDeviceLogin()->playerName, "Ada");
    service.RemoveLogin(1);
    service.RemoveLogin(3);
}

TEST_F(LocalSave, UnreadableLoginsAreIgnored) {
    for (const char* text : {"", "x", "[1]", R"({"1":{}})", R"({"1":"{\"m_Channel\":1}"})"}) {
        engine::Preferences::Get().SetSecret("logins", text);
        EXPECT_EQ(Saved(), "") << text;
    }
}

TEST_F(LocalSave, SettingsBelongToThePlayer) {
    auto& music = service.GetSetting<MusicSetting>();
    auto& hands = service.GetSetting<ShowHandSetting>();
    LocalPlayer::Get().uid = 1;
    EXPECT_TRUE(music.IsOn());
    EXPECT_FALSE(hands.IsOn());
    music.IsOn().SetValue(false);
    EXPECT_FALSE(LocalPlayer::Get().isMusicOn);
    LocalPlayer::Get().uid = 2;
    EXPECT_TRUE(music.IsOn());
    EXPECT_TRUE(LocalPlayer::Get().isMusicOn);
    LocalPlayer::Get().uid = 1;
    EXPECT_FALSE(music.IsOn());
    LocalPlayer::Get().isMusicOn.SetValue(true);
}

}  // namespace
}  // namespace braxel
