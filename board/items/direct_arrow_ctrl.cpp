#include "board/items/direct_arrow_ctrl.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "board/items/square_text.h"
#include "chess/game/board_geometry.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"

namespace braxel {

void DirectArrowCtrl::Init(const std::string& pos) {
    constexpr float kGap = 0.8f;  // kept free for the head, in the arrow's own scale
    const auto [start, target] = SquarePairFromText(pos);
    GetTransform().SetLocalPosition(Position(start));

    const engine::Vec2 way = Position(target) - Position(start);
    const float length = glm::length(way) / GetTransform().LocalScale().y - kGap;
    m_Line->SetTiledSize({m_Line->TiledSize().x, length});
    m_Line->GetTransform().SetLocalRotation({0, 0, glm::degrees(std::atan2(-way.x, way.y))});
    m_Arrow->GetTransform().SetLocalPosition({0, length, 0});
    AudioMgr::Instance().PlayEffect("_temp/academy_arrow_line");
}

REGISTER_COMPONENT(DirectArrowCtrl);

}  // namespace braxel
