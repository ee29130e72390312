#include "lobby/enter_name_panel.h"

#include "tests/screens/lobby_visit.h"

namespace braxel {
namespace {

TEST_F(LobbyVisit, ANameIsEnteredAndSaved) {
    answeredByTest = {protodata::Protocol::C2S_16_SET_NICK_NAME};
    account.mutable_userdata()->clear_nickname();
    Login({&running, &finished, &settings});
    PanelMgr& panels = PanelMgr::Instance();
    int confirmed = 0;
    EnterNamePanel::Ask();
    EnterNamePanel::Ask([&] { ++confirmed; });  // the lobby asks for the name as well, and continues then
    driver.StepSeconds(0.3);

    const std::string content = "/Canvas/PanelLayer/EnterNamePanel/Content/";
    const auto& input = driver.Find<engine::InputField>(content + "m_InputField");
    const auto alerts = [&] { return driver.Find(content + "m_AlertImage").IsActive(); };
    EXPECT_GE(input.Text().size(), 3u);
    driver.Tap(content + "m_InputField");
    EXPECT_EQ(input.Text(), "");

    driver.Type("Jo");
    EXPECT_TRUE(alerts());
    driver.Tap(content + "m_ConfirmBtn");
    EXPECT_EQ(confirmed, 0);
    EXPECT_TRUE(panels.HasPanel("EnterNamePanel"));

    driver.Tap(content + "m_InputField");  // keeps what the player has typed
    driver.Type("hannes Ma😀");             // 13 units in all; the last character takes two of them
    EXPECT_EQ(input.Text(), "Johannes Ma");
    EXPECT_TRUE(alerts());
    const auto& hint = driver.Find<engine::Label>(content + "Hint");
    const std::string plain = hint.Text();
    const std::string before = Player().NickName;
    driver.Tap(content + "m_ConfirmBtn");
    driver.Tap(content + "m_ConfirmBtn");  // the button waits for the answer
    EXPECT_EQ(Sent<protodata::C2S_16_set_nick_name>().nickname(), "Johannes Ma");
    Answer<protodata::S2C_17_set_nick_name>(protodata::CODE_12_NICK_NAME_IS_EXISTS);
    EXPECT_EQ(hint.Text(), "This name is already taken!");
    EXPECT_EQ(Player().NickName.Value(), before);
    EXPECT_EQ(confirmed, 0);

    driver.PressKey(engine::Key::A, true);
    driver.Type("Johanna");
    EXPECT_EQ(hint.Text(), plain);
    driver.PressKey(engine::Key::Enter);
    Sent<protodata::C2S_16_set_nick_name>();
    Answer(protodata::S2C_17_set_nick_name());
    EXPECT_EQ(confirmed, 1);
    driver.StepSeconds(0.3);
    EXPECT_FALSE(panels.HasPanel("EnterNamePanel"));
}

}  // namespace
}  // namespace braxel
