#include "social/screens/friends/player_filter_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(PlayerFilterCtrl);

void PlayerFilterCtrl::OnCreate() {
    const auto putAway = [this] { GetObject().SetActive(false); };
    back_->onClick.Add(this, putAway);
    for (const auto& option : options_) option->onClick.Add(this, putAway);
}

void PlayerFilterCtrl::SetSelect(int index) {
    constexpr engine::Color kChosen{83 / 255.f, 158 / 255.f, 247 / 255.f, 1},
        kOther{49 / 255.f, 56 / 255.f, 66 / 255.f, 1};
    if (index < 0 || index >= static_cast<int>(pictures_.size())) return;
    for (int i = 0; const auto& picture : pictures_) picture->SetColor(i++ == index ? kChosen : kOther);
}

}  // namespace braxel
