#pragma once

#include "framework/singleton.h"

namespace braxel {

// "DisconnectPanel" stays for as long as there is a cause for it: a connection that is back must not take
// away the notice that a login has failed, which is the player's only way on.
class DisconnectNotice : public VuvuSingleton<DisconnectNotice> {
public:
    enum Cause { Connection = 1, Login = 2 };

    void Open(Cause cause);
    void Close(Cause cause);

private:
    int causes_ = 0;
};

}  // namespace braxel
