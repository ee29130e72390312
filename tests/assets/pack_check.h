#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "framework/config/confige_mgr.h"

// What the screens take for granted about the design data and the files that it names, without looking. Gives
// all breaches at once.
std::vector<std::string> CheckPack(const braxel::ConfigeMgr& tables, const std::filesystem::path& pack);
