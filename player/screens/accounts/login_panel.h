#pragma once

#include "engine/ui/button.h"

namespace braxel {

// For developers: registers a new account with a name and password, and signs in with it.
class LoginPanel : public engine::Component {
public:
    void OnCreate() override;

private:
    engine::Ref<engine::Button> m_LoginBtn = Bind("m_LoginBtn");
};

}  // namespace braxel
