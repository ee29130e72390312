#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/local_notifications.h"

namespace braxel {

struct PendingNotification {
    std::optional<int> id;
    engine::LocalNotifications::Record record;
    bool scheduled = false;  // handed to the machine
};

// The bytes of "notifications.bin". Reading throws where they are damaged.
std::string WriteReminders(const std::vector<PendingNotification>& reminders);
std::vector<PendingNotification> ReadReminders(std::string_view bytes);

}  // namespace braxel
