#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/testing/driver.h"

// Where the device, which books by itself what the server agrees to, holds something else than the server.
std::vector<std::string> Differences(engine::Driver& driver);

// The same for the newest page of a chat that is on the screen.
std::vector<std::string> DifferencesInChat(engine::Driver& driver, std::int64_t squad);

// Unix seconds.
std::int64_t ServerTime(engine::Driver& driver);

// All that the device holds and screens show, so that news can be told from a fault of a screen.
std::string WhatIsKnown();
