#include "ui/panels/wqx.h"

#include "engine/scene/component_types.h"
#include "engine/ui/input_field.h"
#include "engine/ui/input_router.h"
#include "framework/files/version_data.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(WQX);

void WQX::OnUpdate() {
    if (!VersionData::IsDevelopVersion()) return;
    const auto selected = engine::InputRouter::Get().Selected();
    if (selected && selected->Get<engine::InputField>()) return;
    const engine::Input& input = engine::Input::Get();
    if (input.KeyWentUp(engine::Key::S)) PanelMgr::Instance().OpenPanel("Lobby/StuffPageCtrl");
    if (input.KeyWentUp(engine::Key{'g'})) PanelMgr::Instance().OpenPanel("GMPanel");
}

}  // namespace braxel
