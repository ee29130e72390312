#pragma once

namespace server {

// The playing strength of a simulated player.
struct Strength {
    // The chess engine chooses the moves from this rating on.
    static constexpr float kEngineRating = 1350;

    explicit Strength(float rating);

    // The engine's handicap; 0 below kEngineRating.
    int engineElo = 0;

    // The rest applies below kEngineRating. Chances are per turn.
    double anyMove = 0;  // plays a random legal move

    // Chances to overlook a capture or a mate, by what makes it hard to see.
    double near = 0;        // nothing: it is made by a pawn, or from the next square
    double afar = 0;        // it is made from afar
    double backwards = 0;   // the piece moves backwards
    double fork = 0;        // the piece attacks another one as well
    double discovered = 0;  // another piece has just left the line (discovered attack)
    double guard = 0;       // the player's own move takes the defender away
    double standing = 0;    // the piece isn't the one that moved last
    // The share of these chances that applies where people look: at their own captures, and at the square
    // where they put a piece.
    double careless = 0;

    double hasty = 0;          // doesn't count an exchange to its end
    double taste = 0;          // standard deviation of the judgement, in centipawns
    double understanding = 0;  // the share of the positional evaluation that the player understands
};

}  // namespace server
