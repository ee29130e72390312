#pragma once

#include <string>

#include "engine/anim/gif_player.h"
#include "engine/render/shadow.h"
#include "engine/ui/pointer.h"

namespace braxel {

// Plays an animated GIF in the GifPlayer of its object. A tap replays a GIF that has stopped at its last
// frame.
class ProGifPlayerHandler : public engine::Component, public engine::PointerClickHandler {
public:
    std::string m_FileName = Value("m_FileName", "");  // in the folder of emotes

    void Play();
    // Shows the last frame. If `playOnce` is 1, the GIF then plays once; if it is 2, it loops.
    void WaitAtLast(int playOnce);
    void PlayWait();
    void Wait();

    engine::GifPlayer& Player() const;

    void OnCreate() override;
    void OnShow() override;
    void OnUpdate() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    enum class LocalDirectory { PersistentData, Cache, StreamingAssets, Data };
    friend void FromText(std::string_view text, LocalDirectory& directory);

    std::string Path() const;  // empty if there is no name, which is logged
    void SetSize();

    LocalDirectory m_LocalDirectory = Value("m_LocalDirectory", LocalDirectory::StreamingAssets);
    std::string m_FolderName = Value("m_FolderName", "");
    bool m_AutoPlayOnEnable = Value("m_AutoPlayOnEnable", true);
    bool m_SetSizeOnLoaded = Value("m_SetSizeOnLoaded", true);
    bool m_PlayWebGif = Value("m_PlayWebGif", false);
    std::string m_WebGifUrl = Value("m_WebGifUrl", "");
    engine::Ref<engine::Shadow> shadow;
};

}  // namespace braxel
