#pragma once

#include <string>

#include "chess/game/board_item.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/object.h"

namespace braxel {

// An arrow with a corner, which shows a knight's move.
class CurvedArrowCtrl : public BoardItem {
public:
    // `up` chooses the upper of the two possible corners. Squares on the same line give no arrow.
    void Init(const std::string& pos, bool up);

private:
    engine::Ref<engine::SpriteRenderer> endLineT = Bind("endLineT");  // from the start to the corner
    engine::Ref<engine::SpriteRenderer> cornerT = Bind("cornerT");
    engine::Ref<engine::SpriteRenderer> arrowLineT = Bind("arrowLineT");
    engine::Ref<engine::Object> arrowT = Bind("arrowT");
};

}  // namespace braxel
