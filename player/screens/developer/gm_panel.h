#pragma once

#include <string>

#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "net/message_handler.h"

namespace braxel {

// A panel with commands for developers.
class GMPanel : public engine::Component {
public:
    void OnStart() override;
    void OnLateUpdate() override;

private:
    // Makes the server run the command for this player, who then signs in again.
    void SendCommand(const std::string& command, OnFail onRefused);
    static void LoginWithToken(const std::string& token);
    static void ConnectToDevServer();
    void WinGame();
    void SkipTutorial();
    void OpenLesson(const std::string& path);
    static void CompleteLesson();
    void UploadLogFileBtn();
    void OnSchduleNotification();

    engine::Ref<engine::InputField> m_CommandField = Bind("m_CommandField");
    engine::Ref<engine::Button> m_CloseBtn = Bind("m_CloseBtn");
    engine::Ref<engine::Button> m_ReloginBtn = Bind("m_ReloginBtn");
    engine::Ref<engine::Button> m_SendCommandBtn = Bind("m_SendCommandBtn");
    engine::Ref<engine::Button> m_LoginWithTokenBtn = Bind("m_LoginWithTokenBtn");
    engine::Ref<engine::Button> m_UploadLogFileBtn = Bind("m_UploadLogFileBtn");
    engine::Ref<engine::Button> m_WinGameBtn = Bind("m_WinGameBtn");
    engine::Ref<engine::Button> m_SkipTutorial = Bind("m_SkipTutorial");
    engine::Ref<engine::Button> m_ConnectToDevServer = Bind("m_ConnectToDevServer");
    engine::Ref<engine::Button> m_OpenLesson = Bind("m_OpenLesson");
    engine::Ref<engine::Button> m_SchduleNotification = Bind("m_SchduleNotification");
    engine::Ref<engine::Button> m_CompleteLesson = Bind("m_CompleteLesson");
};

}  // namespace braxel
