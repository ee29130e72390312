#include "player/screens/accounts/accounts.h"
#include "net/login/login_service.h"
#include "protocol/system.pb.h"
#include "tests/screens/lobby_visit.h"

namespace braxel {
namespace {

using namespace protodata;

bool IsOpen(const char* panel) {
    return PanelMgr::Instance().HasPanel(panel);
}

TEST_F(LobbyVisit, ARefusedCancellationRestoresTheDeletionCountdown) {
    answeredByTest = {Protocol::C2S_388_CANCEL_DELETE_ACCOUNT};
    const std::int64_t end = TimeMgr::Instance().TimeStamp() + 1000;
    account.mutable_userdata()->set_deletetime(end);
    Enter();
    const char* keep = "/Canvas/PanelLayer/DeleteAccountPanel/Notice/m_ConfirmBtn";
    driver.Tap(keep);
    EXPECT_FALSE(IsOpen("DeleteAccountPanel"));
    Sent<C2S_388_cancel_delete_account>();
    Answer<S2C_389_cancel_delete_account>(CODE_8_SERVER_ERROR);
    EXPECT_TRUE(IsOpen("DeleteAccountPanel"));
    EXPECT_EQ(Player().DeleteAccountCountDown, end);

    driver.StepSeconds(0.3);
    driver.Tap(keep);
    Sent<C2S_388_cancel_delete_account>();
    Answer(S2C_389_cancel_delete_account());
    EXPECT_FALSE(IsOpen("DeleteAccountPanel"));
}

// Otherwise players would find an empty profile in place of their own.
TEST_F(LobbyVisit, ALostAccountLeadsToTheSignInPanel) {
    answeredByTest = {Protocol::C2S_68_GET_AUDIENCE};
    StartAccounts();
    Braxel::LocalSaveService().SaveLogin(77, GOOGLE, "Ada", "g-1");
    Enter();
    Notify(S2C_349_other_device_login_notify());
    driver.StepSeconds(0.3);
    EXPECT_EQ(Braxel::LocalSaveService().GetCurrentUseLogin(), nullptr);
    driver.Tap("/Canvas/PanelLayer/ProfileOpenPanel/m_Back/m_CancelBtn");
    driver.StepSeconds(0.5);

    // Signing in without an account can be tried again after a failure, but not before.
    auto& unsecured =
        engine::Driver::Find<engine::Button>("/Canvas/PanelLayer/SignInPanel/Ways/m_UnsecuredBtn");
    Braxel::LocalSaveService().SaveDeviceID("");
    driver.Tap(unsecured.GetObject());
    EXPECT_FALSE(unsecured.IsInteractable());
    driver.StepUntil([this] { return !requests.empty(); }, 2);
    ASSERT_FALSE(requests.empty());
    last = requests.front();
    Answer<S2C_69_get_audience>(CODE_8_SERVER_ERROR);
    EXPECT_TRUE(unsecured.IsInteractable());
}

TEST_F(LobbyVisit, ARegistrationSignsInOnce) {
    answeredByTest = {Protocol::C2S_0_REGISTER, Protocol::C2S_2_LOGIN};
    Enter();
    PanelMgr::Instance().OpenPanel("LoginPanel");
    driver.Step();
    driver.Tap("/Canvas/PanelLayer/LoginPanel/m_LoginBtn");
    const auto next = [this] {
        driver.StepUntil([this] { return !requests.empty(); }, 2);
        last = requests.empty() ? FakeServer::Request() : requests.front();
        if (!requests.empty()) requests.pop_front();
        return last.messageId;
    };
    ASSERT_EQ(next(), Protocol::C2S_0_REGISTER);
    Answer(S2C_1_register_data());
    ASSERT_EQ(next(), Protocol::C2S_2_LOGIN);
    S2C_3_login_data reply;
    reply.set_token(77);
    Answer(reply);
    EXPECT_TRUE(IsSilent());
}

}  // namespace
}  // namespace braxel
