#pragma once

#include <memory>

#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/component.h"

namespace engine {

// What a kept mesh depends on besides its graphic.
struct MeshKey {
    unsigned transform = 0, view = 0, clip = 0;
    float alpha = -1;
    bool operator==(const MeshKey&) const = default;
};

// Everything that is drawn: colour, material and a picture in the object's own coordinates, which is kept
// until the object moves or MarkChanged says that it looks different.
class Graphic : public Component {
public:
    Graphic();
    ~Graphic() override;

    Color GetColor() const { return color_; }
    void SetColor(Color color);
    float Alpha() const { return color_.a; }
    void SetAlpha(float alpha) { SetColor({color_.r, color_.g, color_.b, alpha}); }

    // None is the default look.
    const std::shared_ptr<const Material>& GetMaterial() const { return material_; }
    void SetMaterial(std::shared_ptr<const Material> material);
    // A copy that no other graphic uses, made when first asked for; none without a material.
    const std::shared_ptr<const Material>& OwnMaterial();

    // Whether presses and drags can land on it, however transparent it is. World graphics never take any:
    // colliders do.
    bool takesPointer = Value("takesPointer", true);

    // The size its content asks for within that width, as layout groups read it. Below 0: none.
    virtual Vec2 PreferredSize(float width) const;

protected:
    // Adds the picture to the mesh. Called again only after a change.
    virtual void Draw(Mesh& mesh) = 0;
    void MarkChanged() { changed_ = true; }
    // Also when the preferred size may be another one.
    void MarkResized();
    void OnEnabledChanged() override;

private:
    friend class DrawList;

    Color color_ = Value("color", kWhite);
    std::shared_ptr<const Material> material_ = Value("material", std::shared_ptr<const Material>());
    bool ownsMaterial_ = false;
    bool changed_ = true;
    Mesh mesh_;
    MeshKey drawnAs_;
};

}  // namespace engine
