#pragma once

#include <random>

#include "tools/crowd/line.h"

// Searches for an opponent and plays a live game, with a move every two seconds. Resigns after 20 moves.
asio::awaitable<void> PlayLiveGame(Line& line, std::mt19937& random);
