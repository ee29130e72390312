#pragma once

#include <functional>

#include "engine/scene/object.h"
#include "engine/ui/button.h"

namespace braxel {

// Covers the screen while the server can't be reached. After some seconds it shows a button for a new login.
class DisconnectPanel : public engine::Component {
public:
    std::function<void()> onRelogin;

    void OnStart() override;

private:
    engine::Ref<engine::Object> m_PopUpRoot = Bind("m_PopUpRoot");
    engine::Ref<engine::Object> m_Waiting = Bind("m_Waiting");  // shown until the button appears
    engine::Ref<engine::Button> m_BtnRelogin = Bind("m_BtnRelogin");
};

}  // namespace braxel
