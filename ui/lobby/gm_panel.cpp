#include "ui/lobby/gm_panel.h"

#include "engine/core/clock.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "framework/files/log.h"
#include "framework/files/version_data.h"
#include "framework/local_player.h"
#include "framework/reminders/game_notifications_manager.h"
#include "framework/services/fire_base_mgr.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(GMPanel);

void GMPanel::Open() {
    if (VersionData::IsDevelopVersion()) PanelMgr::Instance().OpenPanel<GMPanel>("GMPanel");
}

void GMPanel::OnStart() {
    const auto run = [this](const engine::Ref<engine::Button>& button, std::function<void()> command) {
        button->SetInteractable(static_cast<bool>(command));
        if (command) button->onClick.Add(this, std::move(command));
    };
    const auto runWithText = [&](const engine::Ref<engine::Button>& button,
                                 std::function<void(const std::string&)> command) {
        if (!command) return run(button, {});
        run(button, [this, command = std::move(command)] { command(m_CommandField->Text()); });
    };
    run(m_CloseBtn, [this] { PanelMgr::Instance().ClosePanel(GetObject()); });
    run(m_ReloginBtn, commands.relogin);
    runWithText(m_SendCommandBtn, commands.sendCommand);
    runWithText(m_LoginWithTokenBtn, commands.loginWithToken);
    run(m_UploadLogFileBtn, [this] { UploadLogFileBtn(); });
    run(m_WinGameBtn, commands.winGame);
    run(m_SkipTutorial, commands.skipTutorial);
    run(m_ConnectToDevServer, commands.connectToDevServer);
    runWithText(m_OpenLesson, commands.openLesson);
    run(m_SchduleNotification, [this] { OnSchduleNotification(); });
    run(m_CompleteLesson, commands.completeLesson);
}

void GMPanel::OnLateUpdate() {
    GetObject().MoveLast();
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
