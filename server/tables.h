#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>

namespace server {

// The configuration tables that the clients read too, with the rows as objects by column name.
class Tables {
public:
    explicit Tables(const std::filesystem::path& file);

    // Throws when there is no such table.
    const nlohmann::json& operator[](const std::string& name) const { return tables_.at(name); }
    // The level that an experience total has reached.
    int Level(int exp) const;
    // The league of a rating: 7 is the lowest, 1 the highest.
    int League(float elo) const;
    // A value of the table "General".
    int General(int cid) const;

private:
    nlohmann::json tables_;
};

}  // namespace server
