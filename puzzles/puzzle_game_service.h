#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/config/config_rows.h"

namespace braxel {

// The boss ladder: tiers from 7 up to 1, each of stages, each of puzzles. All but the tiers count from 1. The
// last stage has puzzles that the server chooses.
class PuzzleGameService {
public:
    int GetStageMax(int tier) const;
    std::vector<std::string> GetPuzzleList(int tier, int stage) const;  // ids
    int GetPuzzleMax(int tier, int stage) const;
    // The last one for a number beyond the stage's end; none for an empty stage.
    const Puzzle* GetPuzzleInfo(int tier, int stage, int puzzle) const;
    int GetPuzzleIndex(int tier, int stage, int puzzle) const;  // the number that players see

    // What the player has solved of a stage, 0 to 1.
    float GetStageProgress(int tier, int stage) const;
    std::string GetPuzzleBossName() const;  // "Puzzle Boss VII: #3"

    // After the boss's pause. Without an answer from the server nothing changes, and it can be asked again.
    void UpdateFinalPuzzleStage(std::function<void(bool hasArrived)> onEnd);
};

}  // namespace braxel
