#pragma once

#include <string>
#include <vector>

namespace engine {

// Returns a line for each button that doesn't get a tap on its middle: another part covers it, or it is
// outside the window. A card's backdrop may cover everything, and parts of lists may be scrolled away.
std::vector<std::string> FindDeadButtons();

}  // namespace engine
