#include "client/scenes.h"

#include "framework/braxel.h"
#include "framework/scenes/scene_mgr.h"
#include "net/login/login_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {
namespace {

class SceneLogin : public Scene {
public:
    void Entry(const SceneParam&) override {
        PanelMgr::Instance().CloseAllPanel();
        PanelMgr::Instance().ClosePanel("ProfilePanel");
        Braxel::LoginService().Init();
        Braxel::LoginService().StartAutoLogin();
    }
};

}  // namespace

void SetScenes() {
    SceneMgr& scenes = SceneMgr::Instance();
    scenes.SetScene(ESceneType::LOGIN, std::make_unique<SceneLogin>());
}

}  // namespace braxel
