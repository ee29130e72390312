#pragma once

#include "social/squads/squad_chats.h"
#include "social/squads/squad_membership.h"
#include "social/squads/squad_trades.h"

namespace braxel {

// What the player does in squads, and what the server tells of them. SquadRepository changes with it.
class SquadService : public SquadMembership, public SquadChats, public SquadTrades {};

}  // namespace braxel
