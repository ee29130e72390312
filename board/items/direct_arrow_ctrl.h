#pragma once

#include <string>

#include "chess/game/board_item.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/object.h"

namespace braxel {

// A straight arrow from one square to another.
class DirectArrowCtrl : public BoardItem {
public:
    void Init(const std::string& pos);  // such as "e2e4"

private:
    engine::Ref<engine::SpriteRenderer> m_Line = Bind("Line");
    engine::Ref<engine::Object> m_Arrow = Bind("Arrow");
};

}  // namespace braxel
