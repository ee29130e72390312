#include "board/items/tip_location_ctrl.h"

#include "engine/scene/component_types.h"

namespace braxel {

void TipLocationCtrl::Init(int index, Coord coord) {
    m_Index = index;
    PlaceOn(coord);
    RefreshSprite();
}

void TipLocationCtrl::RefreshSprite() {
    Show("ideamove" + std::to_string(m_Index) + "_" + Look());
}

REGISTER_COMPONENT(TipLocationCtrl);

}  // namespace braxel
