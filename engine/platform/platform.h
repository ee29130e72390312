#pragma once

#include <filesystem>
#include <memory>

#include "engine/platform/analytics.h"
#include "engine/platform/cloud_files.h"
#include "engine/platform/haptics.h"
#include "engine/platform/links.h"
#include "engine/platform/local_notifications.h"
#include "engine/platform/push.h"
#include "engine/platform/review_prompt.h"
#include "engine/platform/share_sheet.h"
#include "engine/platform/sign_in.h"

namespace engine {

// The picture of the game's window and notifications.
std::filesystem::path ApplicationIcon();

// The external services of the game, each as an interface with an implementation for this machine. Tests and
// deployments can replace them.
struct Platform {
    static Platform& Get();

    std::unique_ptr<LocalNotifications> notifications;
    std::unique_ptr<Push> push;
    std::unique_ptr<Analytics> analytics;
    std::unique_ptr<CloudFiles> cloudFiles;
    std::unique_ptr<SignIn> signIn;
    std::unique_ptr<ShareSheet> shareSheet;
    std::unique_ptr<ReviewPrompt> reviewPrompt;
    Haptics haptics;
    Links links;
};

}  // namespace engine
