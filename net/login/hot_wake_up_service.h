#pragma once

#include "engine/core/event.h"

namespace braxel {

class AppRoot;

// Tells the server when the player leaves the game and comes back.
class HotWakeUpService : public engine::Tracked {
public:
    // At each accepted login.
    void Init();
    // The login data is there; the game may have been left and opened again meanwhile.
    void OnLoginComplete();

private:
    void OnPause();
    void OnResume();
    static void TellServer(bool isOpen);

    engine::Ref<AppRoot> listeningTo_;
    bool Focuse = false;  // as far as the server knows
};

}  // namespace braxel
