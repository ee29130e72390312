#include "ui/kit/pro_gif_player_handler.h"

#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/render/raw_image.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

using engine::GifState;

REGISTER_COMPONENT(ProGifPlayerHandler);

void FromText(std::string_view text, ProGifPlayerHandler::LocalDirectory& directory) {
    engine::ReadChoice(text, {"persistentData", "cache", "streamingAssets", "data"}, directory);
}

engine::GifPlayer& ProGifPlayerHandler::Player() const {
    return *GetObject().Get<engine::GifPlayer>();
}

std::string ProGifPlayerHandler::Path() const {
    const std::string& name = m_PlayWebGif ? m_WebGifUrl : m_FileName;
    const bool isAddress = name.starts_with("http://") || name.starts_with("https://");
    if (m_PlayWebGif ? !isAddress : name.empty()) {
        engine::log::Error("Invalid GIF path! Missing filename or URL?");
        return {};
    }
    if (m_PlayWebGif) return name;
    const engine::Folders& folders = engine::Folders::Get();
    const std::filesystem::path* roots[] = {&folders.persistentData, &folders.cache, &folders.streamingAssets,
                                            &folders.data};
    return engine::GifPath(*roots[static_cast<std::size_t>(m_LocalDirectory)], m_FolderName, name);
}

void ProGifPlayerHandler::Play() {
    const std::string path = Path();
    if (path.empty()) return;
    Player().onFirstFrame = Weak(this, [this] { SetSize(); });
    Player().Play(path);
}

void ProGifPlayerHandler::WaitAtLast(int playOnce) {
    const std::string path = Path();
    if (path.empty()) return;
    Player().onFirstFrame = Weak(this, [this, playOnce] {
        Player().SetState(GifState::WaitAtLast);
        SetSize();
        if (playOnce == 1) PlayWait();
        if (playOnce == 2) Play();
    });
    Player().Play(path);
}

void ProGifPlayerHandler::PlayWait() {
    if (Player().State() == GifState::WaitAtLast) Player().SetState(GifState::PlayWait);
}

void ProGifPlayerHandler::Wait() {
    if (Player().State() != GifState::PlayWait) return;
    Player().SetState(GifState::WaitAtLast);
    Player().SetFrame(0);
}

void ProGifPlayerHandler::SetSize() {
    const auto image = GetObject().Get<engine::RawImage>();
    if (!m_SetSizeOnLoaded || !image || !image->GetTexture()) return;
    const engine::Texture& picture = *image->GetTexture();
    const float shape = static_cast<float>(picture.Height()) / static_cast<float>(picture.Width());
    GetRect().SetHeight(GetRect().Size().x * shape);
}

void ProGifPlayerHandler::OnCreate() {
    shadow = GetObject().Get<engine::Shadow>();
}

void ProGifPlayerHandler::OnShow() {
    if (m_AutoPlayOnEnable && (m_PlayWebGif || !m_FileName.empty())) Play();
}

void ProGifPlayerHandler::OnUpdate() {
    if (shadow) shadow->TextureChanged();
}

void ProGifPlayerHandler::OnPointerClick(engine::PointerEvent&) {
    PlayWait();
}

}  // namespace braxel
