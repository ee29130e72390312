#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "framework/config/confige_mgr.h"

// Checks the assumptions of the screens about the configuration tables and their files. Returns all
// violations.
std::vector<std::string> CheckPack(const braxel::ConfigeMgr& tables, const std::filesystem::path& pack);
