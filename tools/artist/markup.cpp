#include "tools/artist/markup.h"

#include <muParser.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace artist {
namespace {

std::string Calculate(const std::string& expression) {
    try {
        mu::Parser parser;
        parser.SetExpr(expression);
        std::ostringstream text;
        text << std::round(parser.Eval() * 1e4) / 1e4;
        return text.str();
    } catch (const mu::ParserError& error) {
        throw std::runtime_error("\"" + expression + "\": " + error.GetMsg());
    }
}

std::array<int, 3> ParseColour(const std::string& text) {
    std::array<int, 3> colour{};
    const bool valid = text.size() == 7 && text[0] == '#' &&
                       text.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string::npos;
    if (!valid) throw std::runtime_error("\"" + text + "\" is no colour of the form #RRGGBB");
    for (int i = 0; i < 3; ++i) colour[i] = std::stoi(text.substr(1 + 2 * i, 2), nullptr, 16);
    return colour;
}

std::string Mix(const std::string& arguments) {
    std::istringstream in(arguments);
    std::string from, to;
    double share = 0;
    if (!(in >> from >> to >> share)) throw std::runtime_error("mix takes two colours and a share");
    const auto a = ParseColour(from), b = ParseColour(to);
    char text[8];
    std::array<int, 3> c{};
    for (int i = 0; i < 3; ++i) c[i] = std::clamp<int>(std::lround(a[i] + (b[i] - a[i]) * share), 0, 255);
    std::snprintf(text, sizeof text, "#%02X%02X%02X", c[0] & 255, c[1] & 255, c[2] & 255);
    return text;
}

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream in(path, std::ios::binary);
    if (!in) throw std::runtime_error("cannot read " + path.string());
    return {std::istreambuf_iterator<char>(in), {}};
}

}  // namespace

std::string Markup::Expand(std::string_view text, const Variables& variables,
                           const std::filesystem::path& folder) const {
    std::string result(text);
    for (size_t close; (close = result.find("}}")) != std::string::npos;) {
        const size_t open = close < 2 ? std::string::npos : result.rfind("{{", close - 2);
        if (open == std::string::npos) throw std::runtime_error("\"}}\" without \"{{\"");
        const std::string command = result.substr(open + 2, close - open - 2);
        result.replace(open, close + 2 - open, Evaluate(command, variables, folder));
    }
    if (result.find("{{") != std::string::npos) throw std::runtime_error("\"{{\" without \"}}\"");
    return result;
}

std::string Markup::ExpandFile(const std::string& name, const Variables& variables,
                               const std::filesystem::path& folder) const {
    auto path = folder / name;
    if (!std::filesystem::exists(path)) path = root_ / name;
    try {
        return Expand(ReadFile(path), variables, path.parent_path());
    } catch (const std::exception& error) {
        throw std::runtime_error(name + ": " + error.what());
    }
}

std::string Markup::Evaluate(std::string_view command, const Variables& variables,
                             const std::filesystem::path& folder) const {
    if (command.starts_with("=")) return Calculate(std::string(command.substr(1)));
    const size_t space = command.find(' ');
    const auto word = command.substr(0, space);
    const std::string rest(space == std::string_view::npos ? "" : command.substr(space + 1));
    if (word == "mix") return Mix(rest);
    if (word == "include") return ExpandFile(rest, variables, folder);
    if (word == "glyph") return "glyph:" + rest;
    const auto variable = variables.find(command);
    if (variable == variables.end())
        throw std::runtime_error("unknown variable \"" + std::string(command) + "\"");
    return variable->second;
}

}  // namespace artist
