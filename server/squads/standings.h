#pragma once

#include "protocol/squad.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// The leaderboards of squads stand still for a day, and show what has changed since the day before. That of a
// country has the squads whose leader is from there, and the viewer's own.
void FillStanding(World& world, protodata::SquadData& squad, Uid viewer);
// Takes the squad's values of today.
void TakeStanding(World& world, Uid squad);

}  // namespace server
