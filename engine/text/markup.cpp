#include "engine/text/markup.h"

#include <map>

#include "engine/data/parse_number.h"
#include "engine/scene/authored.h"

namespace engine {
namespace {

// A word joiner, which is invisible. It is put before each "<" that doesn't begin a tag.
constexpr std::string_view kWord = "\u2060";
constexpr std::string_view kPlaceholder = "\uFFFC";

struct Style {
    enum class Kind { Bold, Color } kind;
    Color color{1, 1, 1, 1};
};

std::optional<Color> ReadColor(std::string_view name) {
    static const std::map<std::string_view, Color> named{
        {"red", {1, 0.48f, 0.53f, 1}}, {"green", {0, 0.5f, 0, 1}},     {"blue", {0, 0, 1, 1}},
        {"white", {1, 1, 1, 1}},       {"black", {0, 0, 0, 1}},        {"yellow", {1, 0.92f, 0.016f, 1}},
        {"orange", {1, 0.65f, 0, 1}},  {"grey", {0.5f, 0.5f, 0.5f, 1}}};
    if (name.size() > 1 && name.front() == '"' && name.back() == '"') name = name.substr(1, name.size() - 2);
    if (const auto found = named.find(name); found != named.end()) return found->second;
    if (!name.starts_with('#') || (name.size() != 7 && name.size() != 9)) return {};
    Color color;
    try {
        FromText(name, color);
    } catch (const std::exception&) {
        return {};
    }
    return color;
}

}  // namespace

std::string EscapeMarkup(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        if (c == '<') escaped += kWord;
        escaped += c;
    }
    return escaped;
}

Markup Markup::Parse(std::string_view rich) {
    Markup result;
    std::vector<Style> open;
    const auto apply = [&result, &open] {
        Span span{result.text.size(), result.text.size()};
        for (const Style& style : open) {
            if (style.kind == Style::Kind::Bold)
                span.bold = true;
            else
                span.color = style.color;
        }
        if (!result.spans.empty()) result.spans.back().end = result.text.size();
        result.spans.push_back(span);
    };
    const auto close = [&open, &apply](Style::Kind kind) {
        for (std::size_t i = open.size(); i-- > 0;) {
            if (open[i].kind != kind) continue;
            open.erase(open.begin() + static_cast<std::ptrdiff_t>(i));
            apply();
            return true;
        }
        return false;
    };
    const auto read = [&](std::string_view tag) {
        if (tag == "b") {
            open.push_back({Style::Kind::Bold});
            apply();
            return true;
        }
        if (tag == "/b") return close(Style::Kind::Bold);
        if (tag == "/color") return close(Style::Kind::Color);
        // One of the game's texts has a blank in place of the "=".
        if (tag.starts_with("color=") || tag.starts_with("color ")) {
            const auto color = ReadColor(tag.substr(6));
            if (!color) return false;
            open.push_back({Style::Kind::Color, *color});
            apply();
            return true;
        }
        if (tag.starts_with("sprite=")) {
            const auto index = ParseNumber<int>(tag.substr(7));
            if (!index || *index < 0) return false;
            result.glyphs.push_back({result.text.size(), *index});
            result.text += kPlaceholder;
            return true;
        }
        return false;
    };

    for (std::size_t i = 0; i < rich.size();) {
        if (rich.substr(i).starts_with(kWord) && rich.substr(i + kWord.size()).starts_with('<')) {
            result.text += '<';
            i += kWord.size() + 1;
            continue;
        }
        const std::size_t end = rich[i] == '<' ? rich.find('>', i) : rich.npos;
        if (end != rich.npos && read(rich.substr(i + 1, end - i - 1))) {
            i = end + 1;
            continue;
        }
        result.text += rich[i++];
    }
    if (!result.spans.empty()) result.spans.back().end = result.text.size();
    return result;
}

}  // namespace engine
