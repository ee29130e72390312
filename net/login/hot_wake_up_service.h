#pragma once

#include "engine/core/event.h"

namespace braxel {

class AppRoot;

// Tells the server when the player leaves the game and comes back, and signs in anew after a long absence.
class HotWakeUpService : public engine::Tracked {
public:
    // At each accepted login.
    void Init();
    // The login data is there; the game may have been left and opened again meanwhile.
    void OnLoginComplete();

    // Just before the login that a long absence causes.
    engine::Event<> OnReloggedFromBackgrounding;

private:
    void OnPause();
    void OnResume();
    static void TellServer(bool isOpen);

    engine::Ref<AppRoot> listeningTo_;
    bool Focuse = false;  // as far as the server knows
    bool OnKeyBoardVisiable = false;
    double PauseTime = 0;
};

}  // namespace braxel
