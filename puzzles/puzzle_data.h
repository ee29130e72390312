#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace braxel {

// The contents of a puzzle file.
struct PuzzleData {
    std::uint64_t board;  // bit n: square n exists
    std::string fen;
};

// Reads a puzzle, which is then cached. Returns null, and logs why, if its id isn't in the table "Puzzle", or
// if the file is missing or invalid.
std::shared_ptr<const PuzzleData> ReadPuzzle(const std::string& puzzleId);

}  // namespace braxel
