#pragma once

#include "puzzles/screens/solving/puzzle_panel.h"

namespace braxel {

// The panel around a quest's series of puzzles, which are numbered by their position.
class PuzzleQuestPanel : public PuzzlePanel {
protected:
    std::vector<Mark> ReadMarks() const override;
};

}  // namespace braxel
