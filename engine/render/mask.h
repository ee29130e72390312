#pragma once

#include <memory>
#include <span>

#include "engine/render/mesh.h"
#include "engine/render/soft_shapes.h"
#include "engine/render/sprite.h"
#include "engine/scene/component.h"

namespace engine {

// Clips everything below its object to its rectangle or, with a sprite, to the shape of the sprite.
class Mask : public Component {
public:
    static constexpr bool kNeedsRect = true;

    std::shared_ptr<const Sprite> sprite = Value("sprite", std::shared_ptr<const Sprite>());

    bool Contains(Vec2 world) const;

    void CopyFrom(const Component& source) override { sprite = static_cast<const Mask&>(source).sprite; }

private:
    friend class DrawList;

    struct Made {  // the state on which the kept clip depends
        unsigned transform = 0, view = 0, outer = 0;
        const Sprite* sprite = nullptr;
        bool operator==(const Made&) const = default;
    };

    // Returns the region of the mask's picture, for a size of `pixels`. Inside other masks with pictures it
    // is the product of all of them.
    const TextureRegion& Shape(std::span<const Mask* const> outer, Vec2 pixels);

    Clip clip_;
    Made made_;
    std::shared_ptr<const SoftShape> combined_;
};

}  // namespace engine
