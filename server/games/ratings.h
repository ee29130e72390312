#pragma once

#include "protocol/chess.pb.h"
#include "server/requests.h"

// Elo ratings.
namespace server {

struct World;

// Slow and fast live games have the ratings that players see. Daily games have a hidden one, which starts
// from that of the slow games.
float RatingOf(World& world, Uid player, protodata::GameType type);
// The rating used for matchmaking.
float OpponentRating(World& world, Uid player, protodata::GameType type);
// The points that the player has won or lost with a finished game.
int PointsFrom(World& world, const protodata::GameInfoData& game, Uid player);
// Adds the points of a live game to the rating. This happens when the reward is claimed, since the client
// adds them then, too.
void AddPoints(World& world, const protodata::GameInfoData& game, Uid player);

// Rates each game when it ends. Call before adding a function to World::onGameOver that needs the points.
void KeepRatings(World& world);

}  // namespace server
