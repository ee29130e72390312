#include "framework/config/config_table.h"

#include <fmt/format.h>

#include <stdexcept>
#include <type_traits>

#include "engine/data/parse_number.h"

namespace braxel {

ConfigRow::Cell::operator std::string() const {
    const engine::Json& cells = row_.cells_;
    if (column_ >= cells.size()) row_.Fail(fmt::format("column {} is missing", column_));
    if (!cells[column_].is_primitive() || cells[column_].is_null()) {
        row_.Fail(fmt::format("column {} contains neither text nor a number", column_));
    }
    return engine::ScalarText(cells[column_]);
}

template <class T>
T ConfigRow::Cell::Number() const {
    const std::string text = *this;
    const auto value = engine::ParseNumber<T>(std::string_view(text).substr(text.starts_with('+')));
    if (!value) {
        row_.Fail(fmt::format("\"{}\" in column {} is not a valid {}", text, column_,
                              std::is_integral_v<T> ? "int" : "float"));
    }
    return *value;
}
template int ConfigRow::Cell::Number() const;
template float ConfigRow::Cell::Number() const;

void ConfigRow::Fail(const std::string& problem) const {
    throw std::runtime_error(fmt::format("table {}, row {}: {}", table_, number_, problem));
}

const engine::Json& FindRows(const engine::Json& tables, const std::string& table) {
    const auto found = tables.find(table);
    if (found == tables.end() || !found->is_object() || !found->contains("data") ||
        !found->at("data").is_array()) {
        throw std::runtime_error(fmt::format("table {} is missing or has no \"data\"", table));
    }
    return found->at("data");
}

}  // namespace braxel
