#pragma once

#include <cstdint>
#include <vector>

#include "server/requests.h"

namespace server {

struct World;

struct SquadInvitation {
    std::int64_t uid = 0;
    Uid squad = 0, invited = 0;
    std::int64_t time = 0;
};
// Return the invitations that weren't answered yet.
std::vector<SquadInvitation> InvitationsTo(World& world, Uid player);
std::vector<SquadInvitation> InvitationsToSimulatedPlayers(World& world);

Error InviteToSquad(World& world, Uid squad, Uid member, Uid friendUid);
Error AnswerSquadInvitation(World& world, std::int64_t invitation, Uid player, bool agree);

// Answers requests about invitations to squads.
void AnswerSquadInvitations(World& world);

}  // namespace server
