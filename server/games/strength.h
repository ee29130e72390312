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

    // Chances to overlook a certain capture or mate.
    double near = 0;        // although it is made by a pawn or from the next square
    double afar = 0;        // since it is made from afar
    double backwards = 0;   // since a piece moves backwards
    double fork = 0;        // since the piece attacks another one as well
    double discovered = 0;  // since another piece has left the line (discovered attack)
    double guard = 0;       // since the player's own move leaves the piece undefended (removing the defender)
    double standing = 0;    // since the attacking piece hasn't just moved

    double hasty = 0;          // doesn't count an exchange to its end
    double taste = 0;          // standard deviation of the judgement, in centipawns
    double understanding = 0;  // the share that the player understands of a position beyond its material
};

}  // namespace server
