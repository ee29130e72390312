#pragma once

#include <string>

#include "academy/screens/lesson/academy_asset.h"
#include "engine/data/json.h"

namespace braxel {

// A lesson's script is an object of sections in the order of play, a section a list of steps, and a step a
// list of nodes:
//
//     {"Intro": [[{"SetBoardNode": {"selfColor": "white", "fen": "4k3/8/8/8/8/8/8/R3K3 w - - 0 1"}},
//                 {"ParallelNode": [{"ExplainNode": {"text": "It runs straight!", "expression": "Cute"}},
//                                   {"DirectArrowNode": {"duration": 1, "pos": "a1a8"}}]}]],
//      "Practice": [[{"SetBoardNode": {…}},
//                    {"TestMove": {"move": "a1a8,a1h1", "correct": {…}, "incorrect": {…}}}]]}
//
// Of "Practice", which the learner does alone, chapters build their practices. Throws where a script breaks
// these rules.
Nodes ReadSections(AcademyDirector& director, const engine::Json& script, bool practicesOnly);

// Returns the script of a lesson, or that of the first lesson if it is missing.
engine::Json ReadLesson(int cid);

}  // namespace braxel
