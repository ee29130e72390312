#pragma once

#include <functional>

namespace braxel {

// What the other areas of the game do around a login. They fill these in before the boot scene loads.
struct LoginSteps {
    static LoginSteps& Get();

    // Asks how many players there are. Calls `done` in any case, also when the server doesn't say.
    std::function<void(std::function<void()> done)> updatePlayerCounts = [](auto done) { done(); };
    // Empties the squads and brings back the stored global chat, before the login data arrives.
    std::function<void()> initSquads = [] {};

    // Chooses what the player sees first. The tutorial looks at its version, starts anew and answers the
    // player's progress on LocalPlayer's path.
    std::function<int()> evaluateTutorial = [] { return 0; };
    std::function<void()> enterGame = [] {};    // a running live game, or the search for one
    std::function<void()> enterPuzzle = [] {};  // the next of the ladder
    std::function<void()> refreshSkins = [] {};

    // Once the outside services run.
    std::function<void()> handleInvitationLinks = [] {};
    // After a reconnection: what happened in the games meanwhile.
    std::function<void()> updateGameList = [] {};
    // The game goes to the background or ends.
    std::function<void()> storeGlobalChat = [] {};
};

}  // namespace braxel
