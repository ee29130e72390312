#pragma once

#include <string>

#include "engine/data/json.h"

namespace braxel {

// One row of a table, read by position: `InviteReward{row[0], row[1]}`. If a value can't be read as the
// requested type, throws an error that names table, row and column. Numbers use "." in every locale.
class ConfigRow {
public:
    class Cell {
    public:
        operator int() const { return Number<int>(); }
        operator float() const { return Number<float>(); }
        operator std::string() const;
        bool IsBlank() const { return std::string(*this).empty(); }

    private:
        friend class ConfigRow;
        Cell(const ConfigRow& row, std::size_t column) : row_(row), column_(column) {}
        template <class T>
        T Number() const;

        const ConfigRow& row_;
        std::size_t column_;
    };

    ConfigRow(const engine::Json& cells, const std::string& table, std::size_t number)
        : cells_(cells), table_(table), number_(number) {}

    bool IsEmpty() const { return cells_.empty(); }
    Cell operator[](std::size_t column) const { return {*this, column}; }

    [[noreturn]] void Fail(const std::string& problem) const;

private:
    const engine::Json& cells_;
    const std::string& table_;
    std::size_t number_;
};

// Returns the rows of a table. Throws if it is missing.
const engine::Json& FindRows(const engine::Json& tables, const std::string& table);

}  // namespace braxel
