#pragma once

namespace braxel {

// "DisconnectPanel" stays for as long as there is a cause for it: a connection that is back must not take
// away the notice that a login has failed, which is the player's only way on.
class DisconnectNotice {
public:
    enum Cause { Connection = 1, Login = 2 };

    static void Open(Cause cause);
    static void Close(Cause cause);
};

}  // namespace braxel
