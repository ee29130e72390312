#pragma once

#include <cstdint>

namespace braxel {

class PuzzleQuestService {
public:
    // Counts only for the series' first unsolved puzzle: it moves on at once and the server is told.
    void PuzzleComplete(std::int64_t questUID, int progress);
};

}  // namespace braxel
