#include "framework/boot/app_root.h"

#include "engine/app/app.h"
#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/scenes/scene_mgr.h"

namespace braxel {

REGISTER_COMPONENT(AppRoot);

void AppRoot::OnCreate() {
    Instance = this;
    auto& app = engine::App::Get();
    app.onPause.Add(this, [this] { onApplicationPause.Raise(); });
    app.onResume.Add(this, [this] { onApplicationResume.Raise(); });
    app.onQuit.Add(this, &AppRoot::Quit);
}

void AppRoot::OnStart() {
    engine::log::Debug("App Root Start");
    GetObject().KeepAcrossScenes();
    steps.openLoadingPanel();
    steps.connect([] { SceneMgr::Instance().EntryScene(ESceneType::LOGIN); });
}

void AppRoot::OnUpdate() {
    steps.updateNetwork();
    if (m_StockFishOn) steps.updateChessEngine();
    steps.updateLogin();
}

void AppRoot::Quit() {
    steps.closeNetwork();
    onApplicationQuit.Raise();
}

}  // namespace braxel
