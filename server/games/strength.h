#pragma once

namespace server {

// The playing strength of a made-up player.
struct Strength {
    // The chess engine chooses the moves from this rating on.
    static constexpr float kEngineRating = 1350;

    explicit Strength(float rating);

    // The engine's handicap; 0 below kEngineRating.
    int engineElo = 0;

    // The rest applies below kEngineRating. Chances are per turn.
    double anyMove = 0;  // plays a random legal move
    // Overlooks that an enemy piece can capture or mate...
    double near = 0;        // although it is a pawn, or stands next to the target
    double afar = 0;        // from afar
    double backwards = 0;   // backwards
    double fork = 0;        // since it attacks another piece as well
    double discovered = 0;  // since another piece has just left the line: a discovered attack
    double guard = 0;       // since the player moves the defender away
    double standing = 0;    // since another piece has moved last
    // The share of these mistakes that remains on the square where the player puts a piece.
    double careless = 0;
    double hasty = 0;          // doesn't count exchanges to their end
    double taste = 0;          // standard deviation of the judgement, in centipawns
    double understanding = 0;  // the share of a position's value beyond material and places that counts
};

}  // namespace server
