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
    bool scheduled = false;  // whether the machine has received it
};

// Convert reminders to the bytes of "notifications.bin" and back. Reading throws for damaged data.
std::string WriteReminders(const std::vector<PendingNotification>& reminders);
std::vector<PendingNotification> ReadReminders(std::string_view bytes);

}  // namespace braxel
