#pragma once

#include <gtest/gtest.h>

#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "engine/data/resources.h"
#include "engine/scene/scenes.h"
#include "engine/testing/driver.h"
#include "engine/testing/temp_folder.h"
#include "framework/boot/app_root.h"
#include "framework/braxel.h"
#include "framework/config/deployment.h"
#include "framework/local_player.h"
#include "framework/scenes/scene_mgr.h"
#include "framework/thread_manager.h"
#include "net/account_repository.h"
#include "net/login/local_save_service.h"
#include "net/login/login.h"
#include "net/login/login_service.h"
#include "net/login/login_steps.h"
#include "net/net.h"
#include "net/net_panels.h"
#include "net/network_mgr.h"

namespace braxel {

using Trace = std::vector<std::string>;

// The client without screens, from its boot scene, in real time. `trace` records the panels that it would
// open.
class Online : public testing::Test {
protected:
    Online() {
        static const engine::TempFolder folder;  // all tests share the preferences in the first one
        engine::Folders::Get().persistentData = folder;
        engine::Preferences::Get().DeleteAll();
        engine::Resources::Get().SetRoot(PROJECT_DIR "/assets");
        driver.KeepPace();
        StartNet();
        StartLogin();

        NetPanels& panels = NetPanels::Get();
        panels.openDisconnect = Note("disconnected");
        panels.closeDisconnect = Note("connected");
        panels.closeLoading = Note("close loading");
        panels.openMaintenance = [this](std::int64_t end) {
            Show("maintenance until " + std::to_string(end));
        };
        panels.openSingleConfirm = [this](auto text, auto, auto then) {
            Show(text);
            confirm = then;
        };
        panels.openSignIn = [this](SignOutCause cause) {
            Show("sign in");
            signOutCause = cause;
        };
        panels.openExistingProfile = [this](const OutsideAccount& account,
                                            const protodata::UserData& profile) {
            Show("belongs to " + profile.nickname());
            existing = account;
        };
        panels.showError = [this](protodata::Error error) {
            if (error == protodata::CODE_9_NOT_LOGIN) return;  // "sign in" is shown
            Show("error " + std::to_string(error));
        };
    }
    ~Online() override {
        while (const auto* login = Braxel::LocalSaveService().GetCurrentUseLogin())
            Braxel::LocalSaveService().RemoveLogin(login->m_Token);
        VuvuSingletonMgr::EndAll();
        ThreadManager::isLoginComplete = false;
        NetPanels::Get() = {};
        LoginSteps::Get() = {};
        AppRoot::steps = {};
        LocalPlayer::Get().uid = 0;
    }

    void Start(std::uint16_t gatePort) {
        const auto file = engine::Folders::Get().persistentData / "deployment.json";
        engine::Json deployment = engine::ReadJson(PROJECT_DIR "/assets/Config/deployment.json");
        deployment["profiles"]["local"]["gate"] = "http://127.0.0.1:" + std::to_string(gatePort) + "/GET";
        deployment["profiles"]["local"]["storePage"] = "";  // opens no browser
        engine::ReplaceFile(file, deployment.dump());
        Deployment::Load(file);
        engine::Scenes::Get().Load("Boot");
        driver.Step(2);
    }

    // Makes the login scene sign in by itself, as in the real client.
    static void SignInAutomatically() {
        struct LoginScene : Scene {
            void Entry(const SceneParam&) override {
                Braxel::LoginService().Init();
                Braxel::LoginService().StartAutoLogin();
            }
        };
        SceneMgr::Instance().SetScene(ESceneType::LOGIN, std::make_unique<LoginScene>());
    }

    void Show(const std::string& what) {
        if (trace.empty() || trace.back() != what) trace.push_back(what);
    }
    std::function<void()> Note(const char* what) {
        return [this, what] { Show(what); };
    }

    engine::Connections connections;
    engine::Driver driver;
    Trace trace;
    std::function<void()> confirm;  // taps the button of the notice shown last
    OutsideAccount existing;
    SignOutCause signOutCause{};
};

}  // namespace braxel
