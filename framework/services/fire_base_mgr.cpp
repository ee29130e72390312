#include "framework/services/fire_base_mgr.h"

#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/platform/platform.h"
#include "framework/local_player.h"
#include "framework/thread_manager.h"
#include "framework/time_mgr.h"

namespace braxel {

void FireBaseMgr::Start(std::function<void()> callback) {
    engine::Platform::Get().analytics->CheckReady(
        engine::Weak(this, [this, callback = std::move(callback)](bool ready) {
            isReady_ = isReady_ || ready;
            if (callback) callback();
        }));
}

void FireBaseMgr::UploadFile(const std::filesystem::path& path, std::function<void(float)> progressCallback,
                             std::function<void(bool)> complete) {
    // Never inside this call, so that the caller has left its own state in order.
    const auto finish = [complete = std::move(complete)](bool arrived) {
        ThreadManager::ExecuteOnMainThread(
            [complete, arrived] {
                if (complete) complete(arrived);
            },
            "end of the upload");
    };
    std::string bytes;
    try {
        bytes = engine::ReadFile(path);
    } catch (const std::exception& error) {
        engine::log::Error("Nothing to upload: {}", error.what());
        finish(false);
        return;
    }
    const LocalPlayer& player = LocalPlayer::Get();
    const auto name =
        fmt::format("{}_{}_{}.log", player.accountName, player.uid, TimeMgr::Instance().TimeStamp());
    engine::Platform::Get().cloudFiles->Put(
        name, bytes,
        [progressCallback = std::move(progressCallback)](float share) {
            if (progressCallback) progressCallback(share);
        },
        [finish](engine::CloudFiles::Result result, const std::string& error) {
            const bool arrived = result == engine::CloudFiles::Result::Done;
            if (arrived) {
                engine::log::Debug("Upload finished.");
            } else {
                engine::log::Error("The upload has failed: {}", error);
            }
            finish(arrived);
        });
}

}  // namespace braxel
