#include "engine/render/mask.h"

#include <cmath>

#include "engine/render/plane.h"
#include "engine/render/texture_store.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace engine {

REGISTER_COMPONENT(Mask);

bool Mask::Contains(Vec2 world) const {
    const Area area = GetRect().GetArea();
    const Vec2 local = Inverse(ToPlane(GetRect().LocalToWorld())) * Vec3(world, 1);
    if (!area.Contains(local)) return false;
    return !sprite || sprite->AlphaAt((local - area.Min()) / area.Size()) >= 0.5f;
}

const TextureRegion& Mask::Shape(std::span<const Mask* const> outer, Vec2 pixels) {
    combined_.reset();
    if (outer.empty()) return sprite->Region(pixels.x);
    bool isKnown = sprite->HasAlpha();
    for (const Mask* mask : outer) isKnown &= mask->sprite->HasAlpha();
    if (!isKnown) {
        static const TextureRegion none;
        return none;
    }

    // Transforms normalised coordinates in a mask's rectangle (0 to 1) to the world.
    const auto shares = [](const Mask& mask) -> glm::mat3x2 {
        const Area area = mask.GetRect().GetArea();
        return Multiply(ToPlane(mask.GetRect().LocalToWorld()),
                        {{area.width, 0}, {0, area.height}, area.Min()});
    };
    std::vector<std::pair<const Sprite*, glm::mat3x2>> shapes{{sprite.get(), {{1, 0}, {0, 1}, {0, 0}}}};
    for (const Mask* mask : outer) {
        shapes.emplace_back(mask->sprite.get(), Multiply(Inverse(shares(*mask)), shares(*this)));
    }
    const glm::ivec2 size = glm::clamp(pixels, Vec2(1), Vec2(512));
    Pixels picture(size.x, size.y);
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            const Vec2 place = (Vec2(x, size.y - 1 - y) + 0.5f) / Vec2(size);
            float alpha = 1;
            for (const auto& [shape, toShape] : shapes) alpha *= shape->AlphaAt(toShape * Vec3(place, 1));
            picture.At(x, y) = static_cast<std::uint32_t>(std::lround(alpha * 255)) * 0x01010101u;
        }
    }
    combined_ = std::make_shared<SoftShape>(TextureStore::Get().Add(picture));
    return combined_->region;
}

}  // namespace engine
