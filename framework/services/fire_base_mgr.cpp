#include "framework/services/fire_base_mgr.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstring>

#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/platform/platform.h"
#include "framework/local_player.h"
#include "framework/thread_manager.h"
#include "framework/time_mgr.h"

namespace braxel {
namespace {

// Removes the values after "token", in any notation: Token=1, "token": "1", token 1.
void HideTokens(std::string& text) {
    constexpr std::string_view word = "token";
    const auto isSameLetter = [](char a, char b) { return (a | 0x20) == b; };
    std::string clean;
    auto copied = text.begin();
    for (;;) {
        auto found = std::search(copied, text.end(), word.begin(), word.end(), isSameLetter);
        if (found == text.end()) break;
        found += word.size();
        const auto value = std::find_if(found, text.end(), [](char c) { return !std::strchr("\"' :=", c); });
        clean.append(copied, value);
        copied = value;
        if (value == found) continue;
        copied = std::find_if(value, text.end(), [](char c) { return std::strchr("\"' ,;&)}]\r\n", c); });
        if (copied != value) clean += "***";
    }
    clean.append(copied, text.end());
    text = std::move(clean);
}

std::string ToFileName(std::string text) {
    const auto isUnfit = [](unsigned char c) {
        return c < 0x80 && !std::isalnum(c) && !std::strchr("._-@", c);
    };
    std::ranges::replace_if(text, isUnfit, '_');
    return text;
}

}  // namespace

void FireBaseMgr::Start(std::function<void()> callback) {
    engine::Platform::Get().analytics->CheckReady(
        engine::Weak(this, [this, callback = std::move(callback)](bool ready) {
            isReady_ = isReady_ || ready;
            if (callback) callback();
        }));
}

void FireBaseMgr::UploadFile(const std::filesystem::path& path, std::function<void(float)> progressCallback,
                             std::function<void(bool)> complete) {
    // Never called inside this function, so that the caller can finish first.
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
    HideTokens(bytes);
    const LocalPlayer& player = LocalPlayer::Get();
    const auto name = ToFileName(
        fmt::format("{}_{}_{}.log", player.accountName, player.uid, TimeMgr::Instance().TimeStamp()));
    engine::Platform::Get().cloudFiles->Put(
        name, bytes,
        [progressCallback = std::move(progressCallback), total = bytes.size()](float share) {
            engine::log::Debug("Progress: {} of {} bytes transferred.",
                               std::lround(share * static_cast<float>(total)), total);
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
