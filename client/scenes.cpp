#include "client/scenes.h"

#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "framework/scenes/scene_mgr.h"
#include "net/login/login_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {
namespace {

constexpr float kMusicVolume = 0.5f;

class SceneLogin : public Scene {
public:
    void Entry(const SceneParam&) override {
        PanelMgr::Instance().CloseAllPanel();
        PanelMgr::Instance().ClosePanel("ProfilePanel");
        Braxel::LoginService().Init();
        Braxel::LoginService().StartAutoLogin();
    }
};

// Its music goes on until the next scene changes it.
class SceneAcademy : public Scene {
public:
    void OnLoaded() override { AudioMgr::Instance().PlayBGM("flowers", kMusicVolume); }
};

}  // namespace

void SetScenes() {
    SceneMgr& scenes = SceneMgr::Instance();
    scenes.SetScene(ESceneType::LOGIN, std::make_unique<SceneLogin>());
    scenes.SetScene(ESceneType::ACADEMY, std::make_unique<SceneAcademy>());
}

}  // namespace braxel
