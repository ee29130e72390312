#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace braxel {

// What the file of a puzzle holds.
struct PuzzleData {
    std::uint64_t board;  // bit n: square n exists
    std::string fen;
};

// Kept once read. None, with a line in the log, for an id that isn't in the table "Puzzle" (the server names
// some) and for a file that is missing or can't be read.
std::shared_ptr<const PuzzleData> ReadPuzzle(const std::string& puzzleId);

}  // namespace braxel
