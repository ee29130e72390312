#pragma once

#include "engine/render/graphic.h"
#include "engine/render/sprite.h"

namespace engine {

// Where something stands in the drawing order of the world: first by layer, then by order.
struct Sorting {
    int layer = 0;
    int order = 0;

    auto operator<=>(const Sorting&) const = default;
};
// The theme lists the layers from back to front. Throws for an unknown one.
int SortingLayer(std::string_view name);
const std::string& SortingLayerName(int layer);

// A graphic of the world, outside canvases.
class WorldGraphic : public Graphic {
public:
    Sorting GetSorting() const { return sorting_; }
    void SetSortingLayer(std::string_view name);
    void SetSortingOrder(int order);

    // Which cameras draw it; given to that of a canvas, it sorts among its canvases.
    const std::string& Layer() const { return layer_; }
    void SetLayer(std::string layer);

private:
    Sorting sorting_{SortingLayer(Value("sortingLayer", std::string("Default"))), Value("order", 0)};
    std::string layer_ = Value("layer", std::string("World"));
};

// A sprite around the object's origin, 100 picture pixels to the unit.
class SpriteRenderer : public WorldGraphic {
public:
    const std::shared_ptr<const Sprite>& GetSprite() const { return sprite_; }
    void SetSprite(std::shared_ptr<const Sprite> sprite);
    bool flipX = Value("flipX", false);

    // Repeats the picture over this size; 0 draws it once in its own size.
    Vec2 TiledSize() const { return tiledSize_; }
    void SetTiledSize(Vec2 size);

protected:
    void Draw(Mesh& mesh) override;

private:
    std::shared_ptr<const Sprite> sprite_ = Value("sprite", std::shared_ptr<const Sprite>());
    Vec2 tiledSize_ = Value("tiledSize", Vec2(0, 0));
};

}  // namespace engine
