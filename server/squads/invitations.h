#pragma once

#include <cstdint>

#include "server/requests.h"

namespace server {

struct World;

Error InviteToSquad(World& world, Uid squad, Uid member, Uid friendUid);
Error AnswerSquadInvitation(World& world, std::int64_t invitation, Uid player, bool agree);

}  // namespace server
