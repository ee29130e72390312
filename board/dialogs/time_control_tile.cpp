#include "board/dialogs/time_control_tile.h"

#include "engine/scene/component_types.h"
#include "framework/config/confige_mgr.h"
#include "ui/kit/time_module_util.h"

namespace braxel {

REGISTER_COMPONENT(TimeControlTile);

void TimeControlTile::Show(int timeConfigCid) {
    constexpr int kMinute = 60, kDay = 24 * 60 * kMinute;
    const int seconds = ConfigeMgr::Instance().m_LiveTimeChanceConfig.At(timeConfigCid).time;
    const bool isDays = seconds >= kDay;
    dial_->SetActive(!isDays);
    calendar_->SetActive(isDays);
    ring_->SetFill(static_cast<float>(seconds) / (60 * kMinute));
    number_->SetText(std::to_string(seconds / (isDays ? kDay : kMinute)));
    number_->GetRect().SetAnchoredPosition(isDays ? leaf_->AnchoredPosition() : engine::Vec2(0, 0));
    unit_->SetText(isDays ? "days" : "min");
}

}  // namespace braxel
