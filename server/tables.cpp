#include "server/tables.h"

#include <fstream>
#include <stdexcept>

namespace server {

nlohmann::json ReadJson(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error("cannot read " + file.string());
    try {
        return nlohmann::json::parse(stream);
    } catch (const nlohmann::json::exception& error) {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

Tables::Tables(const std::filesystem::path& file) {
    const auto source = ReadJson(file);
    for (const auto& [name, table] : source.items()) {
        const auto& columns = table.at("columns");
        nlohmann::json rows = nlohmann::json::array();
        for (const auto& cells : table.at("data")) {
            nlohmann::json row;
            for (std::size_t i = 0; i < columns.size() && i < cells.size(); ++i)
                row[columns[i].get<std::string>()] = cells[i];
            rows.push_back(std::move(row));
        }
        tables_[name] = std::move(rows);
    }
}

int Tables::Level(int exp) const {
    int level = 1;
    for (const auto& row : tables_.at("LevelEXP")) {
        if (row.at("need_exp").get<int>() <= exp) level = row.at("level").get<int>();
    }
    return level;
}

int Tables::League(float elo) const {
    int league = 7;
    for (const auto& row : tables_.at("ELORank")) {
        if (row.at("min_elo").get<float>() <= elo) league = std::min(league, row.at("rank").get<int>());
    }
    return league;
}

int Tables::General(int cid) const {
    for (const auto& row : tables_.at("General")) {
        if (row.at("cid") == cid) return row.at("value").get<int>();
    }
    throw std::out_of_range("the table General has no row " + std::to_string(cid));
}

}  // namespace server
