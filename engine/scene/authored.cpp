#include "engine/scene/authored.h"

#include <fmt/format.h>

#include <cctype>
#include <stdexcept>
#include <vector>

#include "engine/data/parse_number.h"

namespace engine {
namespace {

[[noreturn]] void Refuse(std::string_view text, const char* kind) {
    throw std::invalid_argument(fmt::format("\"{}\" is not a {}", text, kind));
}

bool IsName(std::string_view text) {
    return !text.empty() && std::isalpha(static_cast<unsigned char>(text.front()));
}

template <class Vector>
void ParseVector(std::string_view text, Vector& value, const char* kind) {
    std::string_view rest = text;
    for (int i = 0; i < Vector::length(); ++i) {
        rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
        const std::size_t end = std::min(rest.find(' '), rest.size());
        if (end == 0) Refuse(text, kind);
        FromText(rest.substr(0, end), value[i]);
        rest.remove_prefix(end);
    }
    if (rest.find_first_not_of(' ') != rest.npos) Refuse(text, kind);
}

}  // namespace

void FromText(std::string_view text, bool& value) {
    if (text != "true" && text != "false") Refuse(text, "truth value");
    value = text == "true";
}

void FromText(std::string_view text, int& value) {
    const auto number = ParseNumber<int>(text);
    if (!number) Refuse(text, "whole number");
    value = *number;
}

void FromText(std::string_view text, float& value) {
    const auto number = ParseNumber<float>(text);
    if (!number && (!numberByName || !IsName(text))) Refuse(text, "number");
    value = number ? *number : numberByName(text);
}

void FromText(std::string_view text, std::string& value) {
    value = text;
}

void FromText(std::string_view text, Vec2& value) {
    ParseVector(text, value, "pair of numbers");
}

void FromText(std::string_view text, Vec3& value) {
    ParseVector(text, value, "triple of numbers");
}

void FromText(std::string_view text, Color& value) {
    if (!text.starts_with('#')) {
        if (!colorByName || !IsName(text)) Refuse(text, "colour");
        value = colorByName(text);
        return;
    }
    if (text.size() != 7 && text.size() != 9) Refuse(text, "colour");
    value.a = 1;
    for (std::size_t i = 1; i < text.size(); i += 2) {
        const auto part = ParseNumber<unsigned char>(text.substr(i, 2), 16);
        if (!part) Refuse(text, "colour");
        value[static_cast<int>(i / 2)] = static_cast<float>(*part) / 255;
    }
}

void FromText(std::string_view text, Padding& value) {
    std::vector<float> n;
    FromText(text, n);
    if (n.size() == 1) n = {n[0], n[0]};
    if (n.size() == 2) n = {n[0], n[1], n[0], n[1]};
    if (n.size() != 4) Refuse(text, "padding");
    value = {n[0], n[1], n[2], n[3]};
}

}  // namespace engine
