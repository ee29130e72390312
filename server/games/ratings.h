#pragma once

#include "protocol/chess.pb.h"
#include "server/requests.h"

// Elo ratings: how well players play, as their games tell.
namespace server {

struct World;

// Slow and fast live games have the ratings that players see. Daily games must not change those and have one
// of their own, which begins with that of the slow games.
float RatingOf(World& world, Uid player, protodata::GameType type);
// The rating of those whom the player should meet.
float OpponentRating(World& world, Uid player, protodata::GameType type);
// How many points a game that has ended has won or lost the player.
int PointsFrom(World& world, const protodata::GameInfoData& game, Uid player);
// Books the points of a live game. The client adds them with the reward, so they count only then.
void AddPoints(World& world, const protodata::GameInfoData& game, Uid player);

// From then on, games are rated as they end. Whatever else hears of their end can ask for the points.
void KeepRatings(World& world);

}  // namespace server
