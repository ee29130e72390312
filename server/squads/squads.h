#pragma once

#include <optional>
#include <string>
#include <vector>

#include "protocol/squad.pb.h"
#include "server/requests.h"

// Membership and leadership of squads. The operations check the rules, and notify the members.
namespace server {

struct World;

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

// Tells squads of new hands, and removes deleted players from them.
void KeepSquads(World& world);

}  // namespace server
