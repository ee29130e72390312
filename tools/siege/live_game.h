#pragma once

#include <random>

#include "tools/siege/line.h"

// Plays one live game against a simulated opponent, with a move every two seconds.
asio::awaitable<void> PlayLiveGame(Line& line, std::mt19937& random);
