#pragma once

namespace server {

// How well a simulated player plays.
struct Strength {
    // From this rating on the clients' thinking engine finds the moves.
    static constexpr float kEngineRating = 1200;

    explicit Strength(float rating);

    // The engine's handicap; 0 below kEngineRating.
    int engineElo = 0;

    // Below it, the chance in a turn to play any legal move,
    double anyMove = 0;
    // not to notice what a piece of the opponent threatens,
    double overlooks = 0;
    // and not even that it guards the square of the move.
    double blunders = 0;
    // The standard deviation of the player's judgement, in centipawns.
    double taste = 0;
};

}  // namespace server
