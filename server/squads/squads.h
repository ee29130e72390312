#pragma once

#include <optional>
#include <string>
#include <vector>

#include "protocol/squad.pb.h"
#include "server/requests.h"

// Membership and leadership of squads. The operations check the rules, and notify the members.
namespace server {

struct World;

struct Squad {
    Uid uid = 0;
    std::string name, motto;
    Uid leader = 0;
    bool open = true;
    bool disbanded = false;
};

// Clients show squads to everybody from this level on.
inline constexpr int kSquadsLevel = 6;

std::optional<Squad> FindSquad(World& world, Uid squad);
Uid SquadWithName(World& world, const std::string& name);  // or with one that looks the same
// In the order in which they joined.
std::vector<Uid> MembersOf(World& world, Uid squad);
std::vector<Uid> SquadsOf(World& world, Uid player);
// Returns whether the squad is in the player's list. It stays there after it was disbanded or the player was
// removed, until the player knows.
bool IsListed(World& world, Uid squad, Uid player);
// Returns whether the player can join another squad. All squads in the list take a place.
bool HasRoomForSquad(World& world, Uid player);
// Returns kOk for members, and otherwise the reason.
Error MayTakePart(World& world, Uid squad, Uid player);
// Return the squads' data for that player. One call for several squads is faster, since it ranks them
// together.
protodata::SquadData DescribeSquad(World& world, Uid squad, Uid viewer);
std::vector<protodata::SquadData> DescribeSquads(World& world, const std::vector<Uid>& squads, Uid viewer);

Error FoundSquad(World& world, const std::string& name, Uid leader, Uid& squad);
Error JoinSquad(World& world, Uid squad, Uid player);
Error LeaveSquad(World& world, Uid squad, Uid player);
Error RemoveMember(World& world, Uid squad, Uid leader, Uid member);
Error DisbandSquad(World& world, Uid squad, Uid leader);
Error ChangeMotto(World& world, Uid squad, Uid leader, const std::string& motto);
void AddHearts(World& world, Uid squad, Uid player, int hearts);

}  // namespace server
