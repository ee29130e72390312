#pragma once

#include <cstdint>

namespace braxel {

class PuzzleQuestService {
public:
    // Only counts for the first unsolved puzzle of the series. Saves the progress immediately, and reports it
    // to the server.
    void PuzzleComplete(std::int64_t questUID, int progress);
};

}  // namespace braxel
