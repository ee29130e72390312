#include "framework/audio/handheld_mgr.h"

#include "engine/platform/platform.h"
#include "framework/local_player.h"

namespace braxel {
namespace {

using Pattern = engine::Haptics::Pattern;

void Vibrate(Pattern pattern) {
    if (LocalPlayer::Get().isVibrationOn) engine::Platform::Get().haptics.Play(pattern);
}

}  // namespace

void HandheldMgr::VibrateSelection() {
    Vibrate(Pattern::Selection);
}
void HandheldMgr::VibrateSuccess() {
    Vibrate(Pattern::Success);
}
void HandheldMgr::VibrateHeavey() {
    Vibrate(Pattern::Heavy);
}

}  // namespace braxel
