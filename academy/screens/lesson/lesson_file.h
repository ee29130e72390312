#pragma once

#include <string>

#include "academy/screens/lesson/academy_asset.h"
#include "engine/data/json.h"

namespace braxel {

// The script of a lesson contains sections in the order of play. A section is a list of steps, and a step a
// list of nodes:
//
//     {"Intro": [[{"SetBoardNode": {"selfColor": "white", "fen": "4k3/8/8/8/8/8/8/R3K3 w - - 0 1"}},
//                 {"ParallelNode": [{"ExplainNode": {"text": "It runs straight!", "expression": "Cute"}},
//                                   {"DirectArrowNode": {"duration": 1, "pos": "a1a8"}}]}]],
//      "Practice": [[{"SetBoardNode": {…}},
//                    {"TestMove": {"move": "a1a8,a1h1", "correct": {…}, "incorrect": {…}}}]]}
//
// In the section "Practice", steps continue without a tap on Next. With `practicesOnly`, only such sections
// are read, for the practices of chapters. Throws if the script is invalid.
Nodes ReadSections(AcademyDirector& director, const engine::Json& script, bool practicesOnly);

// Returns the script of a lesson, or that of the first lesson if it is missing.
engine::Json ReadLesson(int cid);

}  // namespace braxel
