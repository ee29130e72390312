#include "framework/files/gif_mgr.h"

#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/data/http.h"
#include "framework/thread_manager.h"

namespace braxel {

void GifMgr::LoadGifBytes(const std::string& url, std::function<void(const std::string&)> onLoaded) {
    if (url.empty()) {
        engine::log::Error("URL is nothing.");
        return;
    }
    const auto [place, isNew] = m_LoadedGifBytes.try_emplace(url);
    GifByteData& gif = place->second;
    if (gif.m_IsDone) {
        if (onLoaded) onLoaded(gif.m_Bytes);
        return;
    }
    if (onLoaded) gif.m_Callbacks.push_back(std::move(onLoaded));
    if (!isNew) return;

    if (url.starts_with("http")) {
        engine::SendHttp({.url = url}, engine::Weak(this, [this, url](const engine::HttpAnswer& answer) {
                             if (answer.result == engine::HttpAnswer::Result::Success) {
                                 OnLoaded(url, answer.body);
                             } else {
                                 OnFailed(url, answer.error);
                             }
                         }));
        return;
    }
    const auto read = engine::Weak(this, [this, url] {
        try {
            OnLoaded(url, engine::ReadFile(url));
        } catch (const std::exception& error) {
            OnFailed(url, error.what());
        }
    });
    ThreadManager::ExecuteOnMainThread(read, "reading a moving picture");
}

void GifMgr::OnFailed(const std::string& url, const std::string& error) {
    engine::log::Error("File load error.\n{}", error);
    m_LoadedGifBytes.erase(url);
}

void GifMgr::OnLoaded(const std::string& url, const std::string& bytes) {
    GifByteData& gif = m_LoadedGifBytes.at(url);
    gif.m_Bytes = bytes;
    gif.m_IsDone = true;
    for (const auto& callback : std::exchange(gif.m_Callbacks, {})) callback(gif.m_Bytes);
}

}  // namespace braxel
