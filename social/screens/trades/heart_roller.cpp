#include "social/screens/trades/heart_roller.h"

#include <cmath>

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(SquadHeartRollerCell);
REGISTER_COMPONENT(SquadHeartRollerScrollView);

void SquadHeartRollerCell::UpdatePosition(float position) {
    Cell::UpdatePosition(position);
    const float way = std::abs(position - Layout().ScrollOffset()) / Layout().CellInterval();
    const float chosen = std::clamp(1 - way, 0.f, 1.f);
    m_Index->GetTransform().SetLocalScale(otherScale_ + (1 - otherScale_) * chosen);
    m_Index->SetColor(otherColor_ + (chosenColor_ - otherColor_) * chosen);
}

}  // namespace braxel
