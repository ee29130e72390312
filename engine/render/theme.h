#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace engine {

struct TextStyle {
    float size = 40;
    int weight = 500;
    Color color = kWhite;
    float lineHeight = 1.2f;
};

// The design tokens in assets/theme.json. Templates can use their names in place of values:
//     <image color="panel" radius="radius.card" …/> <label style="title" …/>
class Theme {
public:
    static const Theme& Get();

    // All throw for an unknown name.
    Color GetColor(std::string_view name) const;
    float GetNumber(std::string_view name) const;  // radii, spacings and sizes, as "radius.card"
    const TextStyle& GetStyle(std::string_view name) const;

    const std::string& Font() const { return font_; }
    // For texts with Korean letters, of which other fonts may have only some.
    const std::string& KoreanFont() const { return koreanFont_; }
    const std::vector<std::string>& SortingLayers() const { return sortingLayers_; }

private:
    Theme();

    std::map<std::string, Color, std::less<>> colors_;
    std::map<std::string, float, std::less<>> numbers_;
    std::map<std::string, TextStyle, std::less<>> styles_;
    std::vector<std::string> sortingLayers_;
    std::string font_, koreanFont_;
};

}  // namespace engine
