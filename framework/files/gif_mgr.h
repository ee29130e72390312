#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "framework/singleton.h"

namespace braxel {

// Loads each GIF once, from a file or a web address, and shares its bytes.
class GifMgr : public VuvuSingleton<GifMgr> {
public:
    // Calls back immediately if the bytes are cached. A failure is logged without a callback, and the next
    // call tries again.
    void LoadGifBytes(const std::string& url, std::function<void(const std::string&)> onLoaded);

private:
    struct GifByteData {
        std::string m_Bytes;
        bool m_IsDone = false;
        std::vector<std::function<void(const std::string&)>> m_Callbacks;
    };
    void OnLoaded(const std::string& url, const std::string& bytes);
    void OnFailed(const std::string& url, const std::string& error);

    std::map<std::string, GifByteData> m_LoadedGifBytes;
};

}  // namespace braxel
