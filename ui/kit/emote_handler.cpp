#include "ui/kit/emote_handler.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/pro_gif_player_handler.h"

namespace braxel {

using engine::GifPlayer;

REGISTER_COMPONENT(EmoteHandler);

void EmoteHandler::Set(const std::string& path, std::function<void()> onPaused) {
    _onPaused = std::move(onPaused);
    const auto handler = GetObject().Get<ProGifPlayerHandler>();
    handler->m_FileName = path;
    handler->Play();
    ResetVariables();
    _playing = true;
}

void EmoteHandler::Play() {
    ResetVariables();
    GetObject().Get<GifPlayer>()->SetState(engine::GifState::Playing);
    _playing = true;
}

void EmoteHandler::ResetVariables() {
    GetObject().Get<GifPlayer>()->SetFrame(0);
    _lastFrame = 0;
    _currentLoops = 0;
}

void EmoteHandler::OnUpdate() {
    if (!_playing) return;
    GifPlayer& player = *GetObject().Get<GifPlayer>();
    const int frame = player.Frame();
    if (frame < _lastFrame) {
        ++_currentLoops;
        _targetPauseFrame = static_cast<int>(pauseAt * static_cast<float>(player.FrameCount()));
    }
    _lastFrame = frame;
    if (_currentLoops < completeLoops || frame < _targetPauseFrame) return;
    player.SetState(engine::GifState::Paused);
    _playing = false;
    if (const auto onPaused = _onPaused) onPaused();
}

}  // namespace braxel
