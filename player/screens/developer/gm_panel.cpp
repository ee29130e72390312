#include "player/screens/developer/gm_panel.h"

#include "academy/screens/lesson/academy_director.h"
#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/data/parse_number.h"
#include "engine/data/preferences.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "framework/braxel.h"
#include "framework/files/log.h"
#include "framework/local_player.h"
#include "framework/reminders/game_notifications_manager.h"
#include "framework/scenes/scene_mgr.h"
#include "framework/services/fire_base_mgr.h"
#include "framework/tutorial_progress.h"
#include "lobby/lobby_tutorials.h"
#include "net/account_repository.h"
#include "net/login/local_save_service.h"
#include "net/login/login_service.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/error_messages.h"
#include "player/player_repository.h"
#include "player/player_service.h"
#include "protocol/chess.pb.h"
#include "protocol/system.pb.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/ui_tip_panel.h"

namespace braxel {

REGISTER_COMPONENT(GMPanel);

namespace {

void ShowRefusal(protodata::Error error) {
    if (error != protodata::CODE_8_SERVER_ERROR) return ShowError(error);
    const std::string& player = PlayerRepository::Instance().Get()->Account;
    UITipPanel::Say("Name player " + player + " as a developer when you start the server.");
}

}  // namespace

void GMPanel::OnStart() {
    const auto run = [this](const engine::Ref<engine::Button>& button, std::function<void()> command) {
        button->onClick.Add(this, std::move(command));
    };
    const auto runWithText = [&](const engine::Ref<engine::Button>& button,
                                 std::function<void(const std::string&)> command) {
        run(button, [this, command = std::move(command)] { command(m_CommandField->Text()); });
    };
    run(m_CloseBtn, [this] { PanelMgr::Instance().ClosePanel(GetObject()); });
    run(m_ReloginBtn, [] {
        Braxel::LocalSaveService().DeleteCurrentUseLogin();
        Braxel::LoginService().Relogin();
        Braxel::PlayerService().ResetTutorialProgress();
    });
    runWithText(m_SendCommandBtn, [this](const std::string& command) { SendCommand(command, &ShowRefusal); });
    runWithText(m_LoginWithTokenBtn, &GMPanel::LoginWithToken);
    run(m_UploadLogFileBtn, [this] { UploadLogFileBtn(); });
    run(m_WinGameBtn, [this] { WinGame(); });
    run(m_SkipTutorial, [this] { SkipTutorial(); });
    run(m_ConnectToDevServer, &GMPanel::ConnectToDevServer);
    runWithText(m_OpenLesson, [this](const std::string& path) { OpenLesson(path); });
    run(m_SchduleNotification, [this] { OnSchduleNotification(); });
    run(m_CompleteLesson, &GMPanel::CompleteLesson);
}

void GMPanel::OnLateUpdate() {
    GetObject().MoveLast();
}

void GMPanel::SendCommand(const std::string& command, OnFail onRefused) {
    PanelMgr::Instance().ClosePanel(GetObject());  // it would cover the error message
    auto request = SignedRequest<protodata::C2S_96_gm_command>();
    request.set_message(command);
    NetworkMgr::Instance().Send(
        request, [] { Braxel::LoginService().Relogin(); }, std::move(onRefused));
}

void GMPanel::LoginWithToken(const std::string& token) {
    const auto number = engine::ParseNumber<std::int64_t>(token);
    if (!number) return engine::log::Error("A login token must be a number");
    Braxel::LocalSaveService().SaveLogin(*number, protodata::DEVICE, "Token", {});
    Braxel::LoginService().Relogin();
}

void GMPanel::WinGame() {
    if (SceneMgr::Instance().CurSceneType() != ESceneType::GAME) return;
    const std::int64_t game = GameMgr::Instance().Game().GameID();
    const auto request = SignedRequest<protodata::C2S_378_gm_win_the_game>(game);
    NetworkMgr::Instance().Send(request, [this, alive = engine::Ref<GMPanel>(this), game] {
        Braxel::ChessGameService().FetchGameReward(game);
        if (alive) PanelMgr::Instance().ClosePanel(GetObject());
    });
}

void GMPanel::SkipTutorial() {
    PanelMgr::Instance().ClosePanel("TutorialPathPanel");  // the panel survives scene changes
    LobbyTutorials::UnlockFirstSkins();
    Braxel::PlayerService().SetTutorialPath(TutorialPathType::Pvp);
    Braxel::PlayerService().SetTutorialProgress(TutorialProgress::kEnd);
    // Without the experience the player begins at level 1.
    SendCommand("ChangeEXP 360", [](protodata::Error) { Braxel::LoginService().Relogin(); });
}

void GMPanel::OpenLesson(const std::string& path) {
    GameMgr::Instance().EnterAcademy(path);
    PanelMgr::Instance().ClosePanel(GetObject());
}

void GMPanel::CompleteLesson() {
    if (AcademyDirector::Instance) AcademyDirector::Instance->OnPlayComplete();
}

void GMPanel::ConnectToDevServer() {
    engine::Preferences& preferences = engine::Preferences::Get();
    preferences.SetInt("connectToDev", preferences.GetInt("connectToDev") == 1 ? 0 : 1);
    Braxel::LoginService().Relogin();
}

void GMPanel::UploadLogFileBtn() {
    const auto label = m_UploadLogFileBtn->GetObject().Find<engine::Label>("Label");
    const auto finish = [this, label](const char* text) {
        label->SetText(text);
        m_UploadLogFileBtn->SetInteractable(true);
    };
    m_UploadLogFileBtn->SetInteractable(false);
    const auto file = Log::lastLogFilePath();
    if (file.empty()) return finish("No log file");
    FireBaseMgr::Instance().UploadFile(
        file, Weak(this, [label](float) { label->SetText("Uploading..."); }),
        Weak(this, [finish](bool arrived) { finish(arrived ? "UploadLogFile" : "Upload failed"); }));
}

void GMPanel::OnSchduleNotification() {
    engine::LocalNotifications::Record record;
    record.channel = "channel_id";
    record.title = "Raziv Ivu";
    record.text = "Good morning " + LocalPlayer::Get().nickName + ", I’m afraid it’s your turn. 🤖";
    record.fireTime = engine::Clock::Get().Now() + std::chrono::seconds(60);
    GameNotificationsManager::Instance->ScheduleNotification(8, std::move(record));
}

}  // namespace braxel
