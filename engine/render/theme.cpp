#include "engine/render/theme.h"

#include "engine/data/json.h"
#include "engine/data/resources.h"
#include "engine/scene/authored.h"

namespace engine {
namespace {

template <class Map>
const auto& Find(const Map& map, std::string_view name, const char* kind) {
    const auto found = map.find(name);
    if (found == map.end())
        throw std::runtime_error("the theme has no " + std::string(kind) + " " + std::string(name));
    return found->second;
}

const bool registered = [] {
    colorByName = [](std::string_view name) { return Theme::Get().GetColor(name); };
    numberByName = [](std::string_view name) { return Theme::Get().GetNumber(name); };
    return true;
}();

}  // namespace

const Theme& Theme::Get() {
    static const Theme theme;
    return theme;
}

Theme::Theme() {
    (void)registered;
    const Json theme = ReadJson(Resources::Get().Root() / "theme.json");
    font_ = theme.at("font");
    koreanFont_ = theme.at("koreanFont");
    theme.at("sortingLayers").get_to(sortingLayers_);
    for (const auto& [name, text] : theme.at("colors").items()) {
        FromText(text.get<std::string>(), colors_[name]);
    }
    for (const auto& [group, numbers] : theme.at("numbers").items()) {
        for (const auto& [name, number] : numbers.items()) numbers_[group + "." + name] = number;
    }
    for (const auto& [name, values] : theme.at("text").items()) {
        TextStyle& style = styles_[name];
        style.size = values.at("size");
        style.weight = values.value("weight", style.weight);
        style.lineHeight = values.value("lineHeight", style.lineHeight);
        if (values.contains("color")) style.color = GetColor(values.at("color").get<std::string>());
    }
}

Color Theme::GetColor(std::string_view name) const {
    return Find(colors_, name, "colour");
}
float Theme::GetNumber(std::string_view name) const {
    return Find(numbers_, name, "number");
}
const TextStyle& Theme::GetStyle(std::string_view name) const {
    return Find(styles_, name, "text style");
}

}  // namespace engine
