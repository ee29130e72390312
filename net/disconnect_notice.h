#pragma once

#include "framework/singleton.h"

namespace braxel {

// Keeps "DisconnectPanel" open as long as there is a reason. When the connection returns, a notice about a
// failed login must stay, since it has the only button that leads on.
class DisconnectNotice : public VuvuSingleton<DisconnectNotice> {
public:
    enum Cause { Connection = 1, Login = 2 };

    void Open(Cause cause);
    void Close(Cause cause);

private:
    int causes_ = 0;
};

}  // namespace braxel
