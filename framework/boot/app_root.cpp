#include "framework/boot/app_root.h"

#include "engine/app/app.h"
#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/scenes/scene_mgr.h"

namespace braxel {
namespace {

template <class... Args>
void Run(const std::function<void(Args...)>& step, std::type_identity_t<Args>... args) {
    if (step) step(std::move(args)...);
}

}  // namespace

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
    Run(steps.openLoadingPanel);
    Run(steps.connect, [] { SceneMgr::Instance().EntryScene(ESceneType::LOGIN); });
}

void AppRoot::OnUpdate() {
    Run(steps.updateNetwork);
    if (m_StockFishOn) Run(steps.updateChessEngine);
    Run(steps.updateLogin);
}

void AppRoot::Quit() {
    Run(steps.closeNetwork);
    onApplicationQuit.Raise();
}

}  // namespace braxel
