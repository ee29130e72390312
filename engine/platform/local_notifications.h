#pragma once

#include <optional>
#include <string>

#include "engine/core/clock.h"
#include "engine/core/event.h"

namespace engine {

// Notifications that the machine shows at a given time, even while the window is hidden.
class LocalNotifications {
public:
    struct Channel {
        std::string id;
        std::string name;
        std::string description;
        int importance = 3;
        bool showsBadge = true;
        bool lights = false;
        bool vibrates = true;
        int visibility = 1;
    };
    struct Record {
        std::string channel;
        std::string title;
        std::string text;  // both plain text, since they contain players' names
        std::string smallIcon;
        std::string largeIcon;
        WallTime fireTime;
        std::optional<int> badgeNumber;
        bool autoCancel = true;
        std::string data;
    };
    enum class Status { Unavailable = -1, Unknown = 0, Scheduled = 1, Delivered = 2 };
    enum class Permission { NotAsked = 0, Allowed = 1, Denied = 2, DeniedForGood = 3, Pending = 4 };

    virtual ~LocalNotifications() = default;

    virtual void RegisterChannel(const Channel& channel) = 0;
    // Replaces a scheduled notification with the same id. Without an id a new one is chosen.
    virtual int Schedule(const Record& record, std::optional<int> id = {}) = 0;
    virtual void CancelScheduled(int id) = 0;
    virtual void CancelShown(int id) = 0;
    virtual void CancelAllScheduled() = 0;
    virtual void CancelAllShown() = 0;
    virtual Status GetStatus(int id) const = 0;
    virtual Permission GetPermission() const = 0;
    virtual void AskPermission() = 0;
    // The notification that opened the application, if any.
    virtual std::optional<Record> OpenedBy() const = 0;

    // A notification was delivered while the application runs.
    Event<int, const Record&> onArrived;
};

}  // namespace engine
