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
    double anyMove = 0;    // plays a random legal move
    double overlooks = 0;  // doesn't see what a certain piece of the opponent threatens
    double blunders = 0;   // doesn't even see that this piece guards the target square, or could be captured
    double taste = 0;      // standard deviation of the judgement, in centipawns
};

}  // namespace server
