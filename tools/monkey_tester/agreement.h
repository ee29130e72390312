#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/testing/driver.h"

// Returns the differences between the client's own state and the server's.
std::vector<std::string> Differences(engine::Driver& driver);

// The same for the newest page of the chat on the screen.
std::vector<std::string> DifferencesInChat(engine::Driver& driver, std::int64_t squad);

// Returns the server's time in Unix seconds.
std::int64_t ServerTime(engine::Driver& driver);

// Returns the client's state as text, to distinguish new data from an outdated screen.
std::string WhatIsKnown();
