#pragma once

#include "protocol/squad.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// Fills in a squad's ranks, which change once a day, and their change since the day before. The ranking of a
// country contains the squads whose leader is from there, and the viewer's own.
void FillStanding(World& world, protodata::SquadData& squad, Uid viewer);
// Stores the squad's values for today.
void TakeStanding(World& world, Uid squad);

}  // namespace server
