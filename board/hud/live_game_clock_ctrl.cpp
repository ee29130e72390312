#include "board/hud/live_game_clock_ctrl.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(LiveGameClockCtrl);

void LiveGameClockCtrl::Show(int seconds, Look look, bool spins) {
    const bool isLit = look == Look::ToMove;
    const bool isLastMinute = isLit && seconds < 60;
    plate_->SetColor(isLastMinute ? warningPlate_ : isLit ? litPlate_ : idlePlate_);
    outline_->GetObject().SetActive(isLit);
    outline_->SetColor(isLastMinute ? warningOutline_ : litOutline_);
    clock_->SetColor(isLit ? ClockManager::ColorType::Current : ClockManager::ColorType::Next);
    clock_->SetRemainingTime(seconds, spins);
    if (look == Look::Stopped) clock_->SetColor(ClockManager::ColorType::Next);
}

}  // namespace braxel
