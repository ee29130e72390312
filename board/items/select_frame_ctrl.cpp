#include "board/items/select_frame_ctrl.h"

#include "chess/game/board_geometry.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

void SelectFrameCtrl::OnUpdate() {
    const engine::Vec3 position = GetTransform().Position();
    if (position == m_LastPostion) return;
    m_LastPostion = position;
    const auto load = [](const char* name) { return engine::Resources::Get().Load<engine::Sprite>(name); };
    const auto onLight = load("Sprites/BoardItem/drag_black_quare");
    const auto onDark = load("Sprites/BoardItem/drag_white_quare");
    for (const auto& square : m_RenderList) {
        const engine::Vec3 point = square->GetTransform().Position();
        square->GetObject().SetActive(Geometry::InBoard(point));
        square->SetSprite(Geometry::GridFromPoint(point).IsLightSquare() ? onLight : onDark);
    }
}

REGISTER_COMPONENT(SelectFrameCtrl);

}  // namespace braxel
