#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/testing/driver.h"

namespace engine {

// What a player sees of a screen: texts, pictures, their colours and places, by the paths of their objects.
class Look {
public:
    // At the objects and all below them, for as long as it takes to tell what moves or counts by itself.
    using Roots = std::vector<Ref<Object>>;
    static Look At(const Roots& roots, Driver& driver);

    // In what it differs from a new one of the same screen.
    std::vector<std::string> DifferencesTo(const Look& newer) const;
    int Count() const;  // of what stands still

private:
    struct Part {
        std::string content;
        Vec2 place{0, 0}, size{0, 0};

        bool operator==(const Part& other) const;
        std::string Text() const;
    };
    void Add(const Object& object, const std::string& path, bool isPlaced = true);

    std::map<std::string, std::optional<Part>> parts_;  // none for those that move
};

}  // namespace engine
