#pragma once

namespace server {

struct World;

// Adds the initial squads that are missing. They consist of simulated players.
void MakeSquads(World& world);

}  // namespace server
