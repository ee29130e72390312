#pragma once

#include <filesystem>
#include <functional>

#include "framework/singleton.h"

namespace braxel {

// Starts the services that carry analytics and crash reports, and uploads log files.
class FireBaseMgr : public VuvuSingleton<FireBaseMgr> {
public:
    // `callback` runs whether the services are there or not.
    void Start(std::function<void()> callback);
    bool IsFirebaseReady() const { return isReady_; }

    // Sends a log, without the tokens in it. Both run on the main thread; `complete` always does, and tells
    // whether the file has arrived.
    void UploadFile(const std::filesystem::path& path, std::function<void(float)> progressCallback,
                    std::function<void(bool)> complete);

private:
    bool isReady_ = false;
};

}  // namespace braxel
