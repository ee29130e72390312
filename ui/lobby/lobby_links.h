#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/event.h"
#include "framework/observable_property.h"
#include "protocol/constant.pb.h"

namespace braxel {

// What the lobby shows of the features above it, and where it leads to. Each feature fills in its own before
// the boot scene loads; what nobody has filled in writes a line to the log.
struct LobbyLinks {
    LobbyLinks();
    static LobbyLinks& Get();

    ObservableProperty<int> friendRequests;
    ObservableProperty<bool> hasTrainReward;
    ObservableProperty<bool> hasSkinsToUnlock;
    engine::Event<> onFriendsChange;  // friends, or requests sent to others
    engine::Event<> onProfileOpened, onProfileClosed;

    std::function<void(std::int64_t uid)> showProfile;
    std::function<void(protodata::GameType mode)> findMatch;  // closes the lobby
    std::function<void()> unlockFirstSkins;
    std::function<void()> updateAcademyMap;
    std::function<bool(std::int64_t uid)> isFriend = [](std::int64_t) { return false; };
    std::function<void(std::int64_t gameID)> askToBeFriends;  // the opponent in that game

    // A panel by its name, on the Panel layer.
    static void OpenPanel(const std::string& name);
};

}  // namespace braxel
