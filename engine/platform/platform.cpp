#include "engine/platform/platform.h"

#include "engine/data/files.h"
#include "engine/platform/desktop_notifications.h"

namespace engine {

Platform& Platform::Get() {
    static Platform platform{std::make_unique<DesktopNotifications>("Torvane"),
                             std::make_unique<Push>(),
                             std::make_unique<Analytics>(),
                             std::make_unique<CloudFiles>(Folders::Get().persistentData / "uploads"),
                             std::make_unique<SignIn>(),
                             std::make_unique<ShareSheet>(),
                             std::make_unique<ReviewPrompt>(),
                             Haptics(),
                             {}};
    return platform;
}

}  // namespace engine
