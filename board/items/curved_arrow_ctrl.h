#pragma once

#include <string>

#include "chess/game/board_item.h"
#include "engine/render/sprite_renderer.h"

namespace braxel {

// An arrow round a corner, as a knight moves.
class CurvedArrowCtrl : public BoardItem {
public:
    // `up` bends it at the upper of the two possible corners. Squares on one line give no arrow.
    void Init(const std::string& pos, bool up);
    const std::string& Pos() const { return m_Pos; }
    bool IsUp() const { return m_Up; }

private:
    engine::Ref<engine::SpriteRenderer> endLineT = Bind("endLineT");  // from the start to the corner
    engine::Ref<engine::SpriteRenderer> cornerT = Bind("cornerT");
    engine::Ref<engine::SpriteRenderer> arrowLineT = Bind("arrowLineT");
    engine::Ref<engine::Object> arrowT = Bind("arrowT");
    std::string m_Pos;
    bool m_Up = false;
};

}  // namespace braxel
