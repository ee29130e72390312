#pragma once

#include <filesystem>
#include <functional>

#include "framework/singleton.h"

namespace braxel {

// Starts the services for analytics and crash reports, and uploads log files.
class FireBaseMgr : public VuvuSingleton<FireBaseMgr> {
public:
    // `callback` is called whether or not the services are available.
    void Start(std::function<void()> callback);
    bool IsFirebaseReady() const { return isReady_; }

    // Uploads a log without its tokens. Both callbacks run on the main thread. `complete` is always called,
    // and receives whether the upload succeeded.
    void UploadFile(const std::filesystem::path& path, std::function<void(float)> progressCallback,
                    std::function<void(bool)> complete);

private:
    bool isReady_ = false;
};

}  // namespace braxel
