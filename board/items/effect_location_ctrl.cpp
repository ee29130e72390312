#include "board/items/effect_location_ctrl.h"

#include <array>

#include "engine/scene/component_types.h"

namespace braxel {

void FromText(std::string_view text, EffectLocationCtrl::EffectType& type) {
    engine::ReadChoice(text, {"SelectFrame", "Check", "Premove"}, type);
}

void EffectLocationCtrl::OnActive(IGame& game) {
    SquareMark::OnActive(game);
    RefreshSprite();
}

void EffectLocationCtrl::RefreshSprite() {
    constexpr std::array names{"dragGlow", "check", "premove"};
    Show(names[static_cast<std::size_t>(m_Type)] + Look());
}

REGISTER_COMPONENT(EffectLocationCtrl);

}  // namespace braxel
