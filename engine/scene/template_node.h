#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/scene/component_types.h"
#include "engine/scene/element.h"
#include "engine/scene/template.h"

namespace engine {

// One object of a template, ready to be built.
struct Template::Node {
    struct Component {
        const ComponentType* type;
        std::shared_ptr<const Element> element;
        bool enabled = true;
    };

    void Place(Object& object) const;
    void CheckAllRead() const;

    std::string name;
    bool active = true;
    bool ownScope = false;
    bool onCanvas = false;  // has an attribute or component that needs a Rect

    std::optional<Vec3> position, rotation, scale;
    std::optional<Vec2> pivot, size;
    std::optional<Vec2> anchorMin, anchorMax;
    std::optional<Padding> margin;  // only for stretched objects
    bool fillsWidth = false, fillsHeight = false;

    std::vector<Component> components;
    std::vector<Node> children;
};

}  // namespace engine
