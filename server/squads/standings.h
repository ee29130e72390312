#pragma once

#include "protocol/squad.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// The leaderboards of squads stand still for a day, and show what has changed since the day before.
void FillStanding(World& world, protodata::SquadData& squad);
// Takes the squad's values of today.
void TakeStanding(World& world, Uid squad);

}  // namespace server
