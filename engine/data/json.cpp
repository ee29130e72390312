#include "engine/data/json.h"

#include <fmt/format.h>

#include "engine/data/files.h"

namespace engine {

Json ParseJson(std::string_view text, std::string_view name) {
    try {
        return Json::parse(text);
    } catch (const Json::parse_error& error) {
        throw std::runtime_error(fmt::format("{} is not valid JSON: {}", name, error.what()));
    }
}

Json ReadJson(const std::filesystem::path& file) {
    return ParseJson(ReadFile(file), file.string());
}

std::string ScalarText(const Json& value) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_primitive() && !value.is_null()) return value.dump();
    throw std::runtime_error(fmt::format("a single value was expected, not {}", value.type_name()));
}

}  // namespace engine
