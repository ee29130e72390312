#include "tools/artist/recipe.h"

#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "tools/artist/markup.h"

namespace artist {
namespace {

// Keeps the order of "each", which is the order of a sheet's slices.
using Json = nlohmann::ordered_json;

constexpr double kCanvasScale = 2;
constexpr double kWorldScale = 100;

std::string TextOf(const Json& value) {
    return value.is_string() ? value.get<std::string>() : value.dump();
}

class Reader {
public:
    Reader(const std::filesystem::path& art, const std::string& family)
        : markup_(art), folder_(art / family) {}

    std::vector<Picture> Read() {
        std::ifstream in(folder_ / "recipe.json");
        if (!in) throw std::runtime_error("cannot read " + (folder_ / "recipe.json").string());
        const Json recipe = Json::parse(in, nullptr, true, true);
        lists_ = recipe.value("lists", Json::object());
        const Variables values = With({}, recipe.value("values", Json::object()));
        std::vector<Picture> pictures;
        for (const Json& entry : recipe.at("pictures")) {
            ForEach(entry, values, [&](const Variables& variables) {
                const std::string name = Expand(entry.at("name"), variables);
                try {
                    pictures.push_back(ReadPicture(name, entry, variables));
                } catch (const std::exception& error) {
                    throw std::runtime_error(name + ": " + error.what());
                }
            });
        }
        return pictures;
    }

private:
    std::string Expand(const Json& value, const Variables& variables) {
        return markup_.Expand(TextOf(value), variables, folder_);
    }

    Variables With(Variables variables, const Json& added) {
        for (const auto& [name, value] : added.items()) variables[name] = Expand(value, variables);
        return variables;
    }

    // The values of one axis of "each": a list, the name of one, or "first..last".
    std::vector<Json> Values(const Json& axis) const {
        if (!axis.is_string()) return {axis.begin(), axis.end()};
        const auto text = axis.get<std::string>();
        if (lists_.contains(text)) return Values(lists_[text]);
        const size_t dots = text.find("..");
        if (dots == std::string::npos) throw std::runtime_error("\"" + text + "\" is no list and no range");
        std::vector<Json> values;
        for (int i = std::stoi(text); i <= std::stoi(text.substr(dots + 2)); ++i) values.emplace_back(i);
        return values;
    }

    template <typename Action>
    void ForEach(const Json& entry, const Variables& outer, const Action& action) {
        std::vector<Variables> combinations{outer};
        const Json axes = entry.value("each", Json::object());
        for (const auto& [name, axis] : axes.items()) {
            std::vector<Variables> next;
            for (const Variables& variables : combinations) {
                for (const Json& value : Values(axis)) {
                    next.push_back(With(variables, value.is_object() ? value : Json{{name, value}}));
                }
            }
            combinations = std::move(next);
        }
        for (const Variables& variables : combinations) {
            action(With(variables, entry.value("set", Json::object())));
        }
    }

    double Number(const Json& value, const Variables& variables) {
        return std::stod(Expand(value, variables));
    }

    Slice ReadSlice(const Json& entry, const Json& picture, const Variables& variables,
                    double pixelsPerUnit) {
        const auto field = [&](const char* name) {
            return entry.contains(name) ? entry[name] : picture.value(name, Json());
        };
        Slice slice;
        slice.svg = markup_.ExpandFile(Expand(field("source"), variables), variables, folder_);
        if (const Json size = field("size"); !size.is_null()) {
            slice.width = std::lround(Number(size.at(0), variables) * pixelsPerUnit);
            slice.height = std::lround(Number(size.at(1), variables) * pixelsPerUnit);
        }
        return slice;
    }

    Picture ReadPicture(const std::string& name, const Json& entry, const Variables& variables) {
        const double usual = name.starts_with("Sprites/UISprite/") ? kCanvasScale : kWorldScale;
        Picture picture{.name = name};
        picture.pixelsPerUnit =
            entry.contains("pixelsPerUnit") ? Number(entry["pixelsPerUnit"], variables) : usual;
        picture.usualScale = picture.pixelsPerUnit == usual;
        if (entry.contains("border")) {
            auto& border = picture.border.emplace();
            for (int i = 0; i < 4; ++i) {
                border[i] = std::lround(Number(entry["border"].at(i), variables) * picture.pixelsPerUnit);
            }
        }
        if (!entry.contains("slices")) {
            picture.slices.push_back(ReadSlice(entry, entry, variables, picture.pixelsPerUnit));
            return picture;
        }
        for (const Json& slice : entry["slices"]) {
            ForEach(slice, variables, [&](const Variables& inner) {
                picture.slices.push_back(ReadSlice(slice, entry, inner, picture.pixelsPerUnit));
                picture.slices.back().name = Expand(slice.at("name"), inner);
            });
        }
        return picture;
    }

    Markup markup_;
    std::filesystem::path folder_;
    Json lists_;
};

}  // namespace

std::vector<std::string> FindFamilies(const std::filesystem::path& art) {
    std::vector<std::string> families;
    for (const auto& entry : std::filesystem::directory_iterator(art)) {
        if (exists(entry.path() / "recipe.json")) families.push_back(entry.path().filename());
    }
    std::sort(families.begin(), families.end());
    return families;
}

std::vector<Picture> ReadRecipe(const std::filesystem::path& art, const std::string& family) {
    try {
        return Reader(art, family).Read();
    } catch (const std::exception& error) {
        throw std::runtime_error(family + ": " + error.what());
    }
}

}  // namespace artist
