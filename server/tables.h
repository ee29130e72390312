#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>

namespace server {

// Throws an error with the file's name if it can't be read.
nlohmann::json ReadJson(const std::filesystem::path& file);

// The tables in a JSON file, such as the configuration that the server shares with the clients. Rows are
// objects with a value for each column.
class Tables {
public:
    explicit Tables(const std::filesystem::path& file);

    // Throws if there is no such table.
    const nlohmann::json& operator[](const std::string& name) const { return tables_.at(name); }
    // Returns the level for a total experience.
    int Level(int exp) const;
    // Returns the league for a rating: 7 is the lowest, 1 the highest.
    int League(float elo) const;
    // Returns a value of the table "General".
    int General(int cid) const;

private:
    nlohmann::json tables_;
};

}  // namespace server
