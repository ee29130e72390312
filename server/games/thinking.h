#pragma once

#include <chrono>
#include <cstdint>
#include <random>
#include <stop_token>

#include "chess/rules/board_logic.h"

// How simulated players think. These are plain functions for any thread.
namespace server::Thinking {

// What ends a thought early; the best move so far is then taken.
struct Limits {
    std::uint64_t nodes = 100'000;
    std::chrono::steady_clock::time_point deadline = std::chrono::steady_clock::time_point::max();
    std::stop_token stop;
};

// A move as a player of that rating finds it. The position must have a legal one.
braxel::Move ChooseMove(const braxel::BoardLogic& board, float rating, std::mt19937& random,
                        const Limits& limits = {});

// Scores beyond this mean a forced mate.
inline constexpr int kMateInSight = 30'000;
// How the side to move stands, in centipawns. The position must have a legal move.
int Judge(const braxel::BoardLogic& board, const Limits& limits = {});

}  // namespace server::Thinking
