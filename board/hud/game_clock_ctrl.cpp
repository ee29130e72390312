#include "board/hud/game_clock_ctrl.h"

#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "ui/kit/time_module_util.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(GameClockCtrl);

void GameClockCtrl::SetRemainTime(int seconds) {
    m_ClockTime->SetText(TimeModuleUtil::SecondsToShortHMS(seconds));
    const int all = GameMgr::Instance().Game().ModuleTotalTime();
    m_ClockIcon->SetFill(static_cast<float>(seconds) / static_cast<float>(all));
}

void GameClockCtrl::SetEnable(bool enabled) {
    m_ClockIcon->SetMaterial(enabled ? nullptr : UILoad::GetUIGreyMaterial());
    m_ClockTime->SetColor(enabled ? engine::kWhite : engine::Color(150, 158, 168, 255) / 255.f);
}

}  // namespace braxel
