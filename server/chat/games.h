#pragma once

#include <cstdint>

#include "protocol/chess.pb.h"
#include "server/requests.h"

// Games in the chats of squads: finished ones to look at, and practice games that wait for an opponent.
namespace server {

struct World;

Error ShareGame(World& world, Uid player, Uid squad, std::int64_t game);
// To be called when somebody has left an emote on the game.
void ShowEmotesOnSharedGame(World& world, const protodata::GameInfoData& game);

// Waits for a minute for another member. `timeConfig` is a row of "LiveTimeChance".
Error OfferPracticeGame(World& world, Uid player, Uid squad, int timeConfig);
// `game` is the number that the waiting game has in its entry.
Error JoinPracticeGame(World& world, Uid player, Uid squad, std::int64_t game);

}  // namespace server
