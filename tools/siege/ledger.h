#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

// Some players who have gone, and what was theirs then. Whoever changes any of it was not entitled to.
struct Estate {
    std::vector<std::int64_t> players, squads, games;
};

// Every row of the database that belongs to it, by table and key.
std::map<std::string, std::string> ReadEstate(const std::filesystem::path& database, const Estate& estate);
