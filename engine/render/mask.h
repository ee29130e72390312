#pragma once

#include "engine/render/sprite.h"
#include "engine/scene/component.h"

namespace engine {

// Clips everything below its object to its rectangle or, with a sprite, to the shape of that picture.
class Mask : public Component {
public:
    const std::shared_ptr<const Sprite>& GetSprite() const { return sprite_; }
    void SetSprite(std::shared_ptr<const Sprite> sprite);

    bool Contains(Vec3 world) const;
    // Whether any mask above the object hides that place of it.
    static bool Hides(const Object& object, Vec3 world);

protected:
    void OnEnabledChanged() override;

private:
    std::shared_ptr<const Sprite> sprite_ = Value("sprite", std::shared_ptr<const Sprite>());
};

}  // namespace engine
