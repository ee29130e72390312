#pragma once

#include <chrono>
#include <cstdint>
#include <random>
#include <stop_token>

#include "chess/rules/board_logic.h"

// The search for moves of simulated players. These functions can be called on any thread.
namespace server::Thinking {

// Limits a search, which then returns the best move found so far.
struct Limits {
    std::uint64_t nodes = 100'000;
    std::chrono::steady_clock::time_point deadline = std::chrono::steady_clock::time_point::max();
    std::stop_token stop;
};

// Returns the move that a player of this rating would make. The position must have a legal one.
braxel::Move ChooseMove(const braxel::BoardLogic& board, float rating, std::mt19937& random,
                        const Limits& limits = {});

// Returns the evaluation for the side to move, in centipawns. The position must have a legal move.
int Judge(const braxel::BoardLogic& board, const Limits& limits = {});

// Returns the lowest static evaluation after a move of this colour, in centipawns; 0 if it was never behind.
// It takes less than a millisecond.
int WorstMoment(const braxel::BoardLogic& board, bool white);

}  // namespace server::Thinking
