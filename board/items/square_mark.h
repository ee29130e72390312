#pragma once

#include <memory>
#include <string>

#include "chess/game/board_item.h"
#include "chess/rules/coord.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/object.h"

namespace braxel {

// Base of the pictures that mark a square. Most exist twice: for flat pieces, and for those with skins, which
// are seen from slightly in front.
class SquareMark : public BoardItem {
public:
    void PlaceOn(Coord square);

protected:
    using Sprite = std::shared_ptr<const engine::Sprite>;

    bool IsFlat() const;
    std::string Look() const { return IsFlat() ? "2d" : "3d"; }
    static Sprite Picture(const std::string& name);
    void Show(const std::string& name) { m_Renderer->SetSprite(Picture(name)); }

    engine::Ref<engine::SpriteRenderer> m_Renderer = Bind("Sprite");
};

}  // namespace braxel
