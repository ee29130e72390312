#pragma once

#include <memory>
#include <vector>

#include "chess/records/game_entity.h"
#include "player/leagues.h"
#include "protocol/account.pb.h"

namespace braxel {

// A player's public data at the time when the profile was opened.
struct ProfileEntity {
    explicit ProfileEntity(protodata::ProfileData data);

    std::string SlowRankName() const { return GetRankName(Data.slowelo()); }
    std::string FastRankName() const { return GetRankName(Data.fastelo()); }
    bool IsOwn() const;  // whether it belongs to the signed-in player

    const protodata::ProfileData Data;
    const std::vector<GamePtr> PinnedGames;  // seen from this player's side
};

using ProfilePtr = std::shared_ptr<const ProfileEntity>;

}  // namespace braxel
