#pragma once

#include <memory>
#include <string>

#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/component.h"

namespace engine {

// The drawing order of an object outside canvases: first by layer, then by order.
struct Sorting {
    int layer = 0;
    int order = 0;

    auto operator<=>(const Sorting&) const = default;
};
// Returns the index of a sorting layer. The theme lists them from back to front. Throws for an unknown one.
int SortingLayer(std::string_view name);

// Base of everything that is drawn: a colour, a material and a mesh in the object's own coordinates. The mesh
// is kept until the object moves or MarkChanged is called. On a canvas, graphics are drawn in the order of
// the hierarchy.
class Graphic : public Component {
public:
    Color GetColor() const { return color_; }
    void SetColor(Color color);
    float Alpha() const { return color_.a; }
    void SetAlpha(float alpha) { SetColor({color_.r, color_.g, color_.b, alpha}); }

    // Null is the default look.
    const std::shared_ptr<const Material>& GetMaterial() const { return material_; }
    void SetMaterial(std::shared_ptr<const Material> material);
    // Returns a copy that no other graphic uses, created on first use; null without a material.
    const std::shared_ptr<const Material>& OwnMaterial();

    // Whether any part of it was visible in the last frame.
    bool IsSeen() const { return !mesh_.Parts().empty(); }

    // On a canvas: whether it receives presses and drags, even if it is transparent.
    bool takesPointer = Value("takesPointer", true);

    // The preferred size of the content for a given width, used by layout groups. 0 means no preference.
    virtual Vec2 PreferredSize(float width) const;

    // Only used in the world, outside canvases.
    Sorting GetSorting() const { return sorting_; }
    void SetSortingLayer(std::string_view name);
    void SetSortingOrder(int order);

    void CopyFrom(const Component& source) override;

protected:
    // Adds the graphic to the mesh. Only called again after a change.
    virtual void Draw(Mesh& mesh) = 0;
    // The bounding box, by default the object's rectangle. Materials use coordinates relative to it, and
    // graphics far off the screen are culled by it. Override it if anything is drawn far outside the
    // rectangle.
    virtual Area Bounds() const;

    void MarkChanged() { changed_ = true; }
    // Call instead of MarkChanged if the preferred size may have changed too: it also requests a new layout.
    void MarkResized();

private:
    friend class DrawList;

    // The state on which the kept mesh depends, apart from the graphic itself.
    struct Drawn {
        unsigned transform = 0, view = 0, clip = 0;
        float alpha = -1;
        bool operator==(const Drawn&) const = default;
    };

    Color color_ = Value("color", kWhite);
    std::shared_ptr<const Material> material_ = Value("material", std::shared_ptr<const Material>());
    Sorting sorting_{SortingLayer(Value("sortingLayer", std::string("Default"))), Value("order", 0)};
    bool ownsMaterial_ = false;
    bool changed_ = true;
    Mesh mesh_;
    Drawn drawn_;
};

}  // namespace engine
