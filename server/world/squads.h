#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "server/world/players.h"

namespace server {

struct Squad {
    Uid uid = 0;
    std::string name, motto;
    Uid leader = 0;
    bool open = true;
    bool disbanded = false;
};

// Clients show squads to everybody from this level on.
inline constexpr int kSquadsLevel = 6;

// The squads and their members, as all features need them. server/squads/ lets players join, lead and leave
// them.
class Squads {
public:
    Squads(Database& database, const Players& players);

    std::optional<Squad> Find(Uid squad) const;
    Uid WithName(const std::string& name) const;  // or with one that looks the same
    // The squads of which the player is a member.
    std::vector<Uid> Of(Uid player) const;
    std::vector<Uid> LedBySimulatedPlayers() const;
    // In the order in which they joined.
    std::vector<Uid> MembersOf(Uid squad) const;

    // Returns kOk for members, and otherwise the reason.
    Error MayTakePart(Uid squad, Uid player) const;
    // Returns whether the squad is in the player's list. It stays there after it was disbanded or the player
    // was removed, until the player knows.
    bool IsListed(Uid squad, Uid player) const;
    // Returns whether the player can join another squad. All squads in the list take a place.
    bool HasRoom(Uid player) const;

    // Returns when the member has joined.
    std::int64_t MemberSince(Uid squad, Uid player) const;
    // The hearts that the member has earned for the squad.
    int HeartsOf(Uid squad, Uid player) const;
    void AddHearts(Uid squad, Uid player, int hearts);

private:
    Database& database_;
    const Players& players_;
};

}  // namespace server
