#pragma once

#include <cstdint>

#include "protocol/chess.pb.h"
#include "server/requests.h"

// Games in the chats of squads: finished games to view, and practice games that wait for an opponent.
namespace server {

struct World;

Error ShareGame(World& world, Uid player, Uid squad, std::int64_t game);
// Call when somebody has left an emote on the game.
void ShowEmotesOnSharedGame(World& world, const protodata::GameInfoData& game);

// Waits for another member for one minute. `timeConfig` is a row of "LiveTimeChance".
Error OfferPracticeGame(World& world, Uid player, Uid squad, int timeConfig);
// `game` is the id of the waiting game in its entry.
Error JoinPracticeGame(World& world, Uid player, Uid squad, std::int64_t game);

// Answers requests about these games, and shows their results.
void AnswerChatGames(World& world);

}  // namespace server
