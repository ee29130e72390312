#include "engine/platform/platform.h"

#include "engine/data/files.h"
#include "engine/data/resources.h"
#include "engine/platform/desktop_notifications.h"

namespace engine {

std::filesystem::path ApplicationIcon() {
    return Resources::Get().Root() / "Sprites/UISprite/Notification/ic_onesignal_large_icon_default.png";
}

Platform& Platform::Get() {
    static Platform platform{std::make_unique<DesktopNotifications>("Torvane", ApplicationIcon()),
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
