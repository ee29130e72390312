#pragma once

#include <memory>

#include "engine/render/graphic.h"
#include "engine/render/sprite.h"

namespace engine {

enum class ImageMode {
    Simple,
    Sliced,  // the default of a sprite with borders
    Tiled,
    FilledHorizontal,  // from the left
    FilledVertical,    // from the bottom
    FilledRadial,      // clockwise from the top
};
void FromText(std::string_view text, ImageMode& mode);

// A sprite in the object's rectangle; without a sprite nothing is drawn.
class Image : public Graphic {
public:
    const std::shared_ptr<const Sprite>& GetSprite() const { return sprite_; }
    void SetSprite(std::shared_ptr<const Sprite> sprite);

    ImageMode Mode() const { return mode_; }
    void SetMode(ImageMode mode);
    // How much of a filled image shows, 0 to 1; anything else is clamped when drawn.
    float Fill() const { return fill_; }
    void SetFill(float fill);
    // A factor on the size of sliced corners.
    float CornerScale() const { return cornerScale_; }
    void SetCornerScale(float scale);

    // The sprite's own size: one picture pixel is one canvas unit.
    void SetNativeSize();
    Vec2 PreferredSize(float width) const override;

protected:
    void Draw(Mesh& mesh) override;

private:
    std::shared_ptr<const Sprite> sprite_ = Value("sprite", std::shared_ptr<const Sprite>());
    ImageMode mode_ = Value("mode", sprite_ && sprite_->HasBorder() ? ImageMode::Sliced : ImageMode::Simple);
    bool keepAspect_ = Value("keepAspect", false);  // fits the whole picture into the rectangle
    bool flipX_ = Value("flipX", false);
    bool clockwise_ = Value("clockwise", true);
    float fill_ = Value("fill", 1.f);
    float cornerScale_ = Value("cornerScale", 1.f);
};

// A texture written by code in the object's rectangle.
class RawImage : public Graphic {
public:
    const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
    void SetTexture(std::shared_ptr<Texture> texture);

protected:
    void Draw(Mesh& mesh) override;

private:
    std::shared_ptr<Texture> texture_;
};

// A level between 0 and 1 that clamps what it is given. Its image shows that share of its width.
class Bar : public Component {
public:
    float GetValue() const { return value_; }
    void SetValue(float value);

    void OnCreate() override { SetValue(value_); }

private:
    Ref<Image> fill_ = Bind("fill");
    float value_ = Value("value", 0.f);
};

}  // namespace engine
