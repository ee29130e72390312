#pragma once

#include "engine/render/graphic.h"
#include "engine/render/texture.h"

namespace engine {

// Draws a texture that code has written, in the object's rectangle. Draws nothing without one.
class RawImage : public Graphic {
public:
    static constexpr bool kNeedsRect = true;

    const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
    void SetTexture(std::shared_ptr<Texture> texture);

    Vec2 PreferredSize(float width) const override;
    void CopyFrom(const Component& source) override;

protected:
    void Draw(Mesh& mesh) override;

private:
    std::shared_ptr<Texture> texture_;
};

}  // namespace engine
