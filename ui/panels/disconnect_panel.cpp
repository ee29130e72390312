#include "ui/panels/disconnect_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(DisconnectPanel);

void DisconnectPanel::OnStart() {
    m_PopUpRoot->SetActive(false);
    m_BtnRelogin->onClick.Add(this, [this] {
        if (onRelogin) onRelogin();
    });
    StartRoutine([this]() -> engine::Routine {
        co_await engine::Seconds{10};
        m_Waiting->SetActive(false);
        m_PopUpRoot->SetActive(true);
        m_PopUpRoot->GetTransform().SetLocalScale(0.8f);
        engine::Tween::Scale(*m_PopUpRoot, 1, 0.2f);
    });
}

}  // namespace braxel
