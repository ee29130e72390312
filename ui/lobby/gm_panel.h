#pragma once

#include <functional>
#include <string>

#include "engine/ui/button.h"
#include "engine/ui/input_field.h"

namespace braxel {

// The developer's panel. What its buttons do belongs to the layers above; a button whose command nobody has
// set is disabled.
class GMPanel : public engine::Component {
public:
    struct Commands {
        std::function<void()> relogin;
        std::function<void(const std::string& command)> sendCommand;
        std::function<void(const std::string& token)> loginWithToken;
        std::function<void()> winGame;
        std::function<void()> skipTutorial;
        std::function<void()> connectToDevServer;
        std::function<void(const std::string& path)> openLesson;
        std::function<void()> completeLesson;
    };
    static inline Commands commands;

    // Only in developer builds; elsewhere nothing happens.
    static void Open();

    void OnStart() override;
    void OnLateUpdate() override;

private:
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
