#include "ui/panels/fading_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/audio/audio_mgr.h"
#include "ui/panels/panel_anim_util.h"

namespace braxel {

REGISTER_COMPONENT(FadingPanel);

void FadingPanel::OnStart() {
    constexpr float kSeconds = 0.2f;
    if (popUpSound_) AudioMgr::Instance().PlayEffect("V3/v3_Bottom_popup");
    group_->alpha = 0;
    engine::Tween::Fade(group_, 1, kSeconds);
}

void FadingPanel::Close(std::function<void()> onEnd) {
    PanelAnimUtil::BubblePopHideAnim(*group_, GetObject(), std::move(onEnd));
}

}  // namespace braxel
