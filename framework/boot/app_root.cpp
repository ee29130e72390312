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
    app.onPause.Add(this, [this] { onApplicationPause.RaiseEach("application paused"); });
    app.onResume.Add(this, [this] { onApplicationResume.RaiseEach("application resumed"); });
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
}

void AppRoot::Quit() {
    engine::CallOut("closing the connection", this, steps.closeNetwork);
    onApplicationQuit.RaiseEach("application quits");
}

}  // namespace braxel
