#include "player/profile_service.h"
#include "player/screens/profile/profile_panel.h"
#include "tests/screens/lobby_visit.h"

namespace braxel {
namespace {

using namespace protodata;

class ProfileVisit : public LobbyVisit {
protected:
    void Open(std::int64_t uid) {
        Braxel::ProfileService().ShowProfilePanel(uid);
        driver.StepSeconds(0.3);
    }
    static void Cover() { PanelMgr::Instance().OpenPanel("ManageAccountPanel"); }
    static engine::Object& Card() { return engine::Driver::Find("/Canvas/PanelLayer/ProfilePanel/m_Back"); }
    static engine::Object& Content() { return *Card().Find("View/m_Content"); }
    static S2C_107_get_profile_data ProfileOf(std::int64_t uid, const std::string& name) {
        S2C_107_get_profile_data reply;
        reply.mutable_data()->set_uid(uid);
        reply.mutable_data()->set_nickname(name);
        return reply;
    }
    static S2C_245_get_squad_list SquadsNamed(const std::string& name) {
        S2C_245_get_squad_list reply;
        reply.add_squadlist()->set_uid(5);
        reply.mutable_squadlist(0)->set_name(name);
        return reply;
    }
    static std::string Name() { return Text(Content(), "OtherAccountCtrl/NameAndFlag/m_PlayerName"); }
};

TEST_F(ProfileVisit, LateRepliesDoNotFillTheCardOfAnotherPlayer) {
    answeredByTest = {Protocol::C2S_106_GET_PROFILE_DATA, Protocol::C2S_244_GET_SQUAD_LIST,
                      Protocol::C2S_32_GET_GAME_HISTORY};
    Enter();
    Open(100);
    EXPECT_EQ(Sent<C2S_106_get_profile_data>().uid(), 100);
    Cover();
    Open(200);  // on the same card
    Answer(ProfileOf(100, "Ada"));
    EXPECT_FALSE(Content().IsActive());
    EXPECT_EQ(Sent<C2S_106_get_profile_data>().uid(), 200);
    Answer(ProfileOf(200, "Bob"));
    EXPECT_EQ(Name(), "Bob");

    // Bob's squads and games arrive when Cleo's profile is already shown.
    EXPECT_EQ(Sent<C2S_244_get_squad_list>().uid(), 200);
    Cover();
    Open(300);
    Answer(SquadsNamed("Bob's squad"));
    EXPECT_EQ(Sent<C2S_32_get_game_history>().uid(), 200);
    S2C_33_get_game_history games;
    *games.add_gamelist() = Game(1, FRIEND, "1. e4");
    Answer(games);
    EXPECT_EQ(Sent<C2S_106_get_profile_data>().uid(), 300);
    Answer(ProfileOf(300, "Cleo"));
    EXPECT_EQ(Name(), "Cleo");
    EXPECT_FALSE(Content().Find("SquadCtrl")->IsActive());
    EXPECT_FALSE(Content().Find("HistoryGameCtrl")->IsActive());
    EXPECT_EQ(Sent<C2S_244_get_squad_list>().uid(), 300);
    Answer(SquadsNamed("Cleo's squad"));
    EXPECT_EQ(Text(*Content().Find("SquadCtrl/m_SquadObjects")->Children().front(), "Head/m_SquadNameText"),
              "Cleo's squad");
}

TEST_F(ProfileVisit, ADeletedPlayerIsNotReportedAsALoadingError) {
    answeredByTest = {Protocol::C2S_106_GET_PROFILE_DATA};
    Enter();
    Open(100);
    Sent<C2S_106_get_profile_data>();
    Answer<S2C_107_get_profile_data>(CODE_64_ACCOUNT_IS_NULL);
    EXPECT_TRUE(Card().Find("State/Empty")->IsActive());
    EXPECT_FALSE(Card().Find("State/Failed")->IsActive());
}

TEST_F(ProfileVisit, TheLobbyReturnsHoweverEarlyTheCardCloses) {
    Enter();
    const auto isUsable = [] { return Part("m_Content").IsActive(); };
    Open(Player().UID);
    EXPECT_FALSE(isUsable());
    driver.Tap(*Card().Find("Head/CloseBtn"));
    EXPECT_TRUE(isUsable());
    driver.StepSeconds(0.5);

    Braxel::ProfileService().ShowProfilePanel(Player().UID);
    driver.StepSeconds(0.05);
    PanelMgr::Instance().GetPanel<ProfilePanel>("ProfilePanel")->OnClose();
    driver.StepSeconds(1);
    EXPECT_TRUE(isUsable());
}

TEST_F(ProfileVisit, TheProfileReturnsHoweverEarlyTheTrainCloses) {
    answeredByTest = {Protocol::C2S_106_GET_PROFILE_DATA};
    Enter();
    Open(Player().UID);
    Sent<C2S_106_get_profile_data>();
    Answer(ProfileOf(Player().UID, "Ada"));
    engine::Object& profile = driver.Find("/Canvas/PanelLayer/ProfilePanel");
    engine::Button& train = *Content().Find<engine::Button>("AccountCtrl/Train/m_TrainBtn");
    for (const double seconds : {0.05, 1.}) {
        train.Press();
        driver.StepSeconds(seconds);
        PanelMgr::Instance().GetPanel<PopUpCard>("TrainPanel")->AskToClose();
        driver.StepSeconds(1);
        EXPECT_TRUE(profile.IsActive()) << seconds;
    }
}

TEST_F(ProfileVisit, SwitchesActAtOnceAndAreStored) {
    answeredByTest = {Protocol::C2S_106_GET_PROFILE_DATA};
    LocalSaveService& saved = Braxel::LocalSaveService();
    struct Case {
        const char* row;
        std::function<bool()> isOn;
    };
    const Case cases[] = {
        {"m_MusicToggle", [] { return LocalPlayer::Get().isMusicOn.Value(); }},
        {"m_SFXToggle", [] { return LocalPlayer::Get().isSFXOn.Value(); }},
        {"m_VibrationToggle", [] { return LocalPlayer::Get().isVibrationOn.Value(); }},
        {"m_RewardsNotificationToggle",
         [&] { return saved.GetSetting<RewardNotificationSetting>().IsOn().Value(); }},
        {"m_ShowHandToggle", [&] { return saved.GetSetting<ShowHandSetting>().IsOn().Value(); }},
        {"m_ShowOpponentHandToggle",
         [&] { return saved.GetSetting<ShowOpponentHandSetting>().IsOn().Value(); }},
    };
    const auto open = [&] {
        Enter();
        Braxel::ProfileService().ShowSettings();
        driver.StepSeconds(0.3);
        Sent<C2S_106_get_profile_data>();
        Answer(ProfileOf(Player().UID, "Ada"));
        driver.StepSeconds(0.3);
    };
    const auto row = [&](const Case& c) -> engine::Object& {
        return *Content().Find(std::string("m_ProfileSettingButtonsCtrl/Switches/") + c.row);
    };
    open();
    std::vector<bool> before;
    for (const Case& c : cases) {
        before.push_back(c.isOn());
        driver.Tap(engine::ScreenPosition(*row(c).Find("Texts/Title")));  // the whole row can be tapped
        EXPECT_NE(c.isOn(), before.back()) << c.row;
    }
    open();  // after the next login
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        EXPECT_NE(cases[i].isOn(), before[i]) << cases[i].row;
        EXPECT_EQ(row(cases[i]).Find<SettingToggleCtrl>("Switch")->IsOn(), cases[i].isOn()) << cases[i].row;
    }
}

}  // namespace
}  // namespace braxel
