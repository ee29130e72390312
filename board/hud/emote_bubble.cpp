#include "board/hud/emote_bubble.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"
#include "framework/config/look_ups.h"
#include "ui/animation/motion.h"

namespace braxel {

REGISTER_COMPONENT(EmoteBubble);

void EmoteBubble::Show(int emote) {
    AudioMgr::Instance().PlayEffect("button_click");
    engine::Tween::KillOn(this);
    GetObject().SetActive(true);
    GetTransform().SetLocalScale(0.01f);
    engine::Tween::Scale(this, 1, 0.35f).SetEase(kPop);
    emotion_->Set(GetEmoteSkinInfo(emote).path, [this] { Hide(); });
}

void EmoteBubble::Hide() {
    if (!GetObject().IsActive()) return;
    engine::Tween::KillOn(this);
    engine::Tween::Scale(this, 0.01f, 0.2f).OnComplete(this, [this] { GetObject().SetActive(false); });
}

}  // namespace braxel
