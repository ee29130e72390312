#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "framework/reminders/reminder_file.h"

namespace braxel {

// Holds reminders back while the game is in the foreground, and schedules them with the system when it goes
// to the background. "notifications.bin" carries them over a restart.
class GameNotificationsManager : public engine::Component {
public:
    static inline engine::Ref<GameNotificationsManager> Instance;

    // Makes the channel on which all reminders come, and takes up those of the last run. Once.
    void Initialize(const engine::LocalNotifications::Channel& channel);
    bool Initialized() const { return initialized_; }

    // These throw before Initialize.
    void ScheduleNotification(int id, engine::LocalNotifications::Record record);
    void CancelNotification(int id);   // one that is still to come
    void DismissNotification(int id);  // one that is shown

    const std::vector<PendingNotification>& PendingNotifications() const { return pending_; }

    void OnCreate() override;

private:
    void OnForeground();
    void OnBackground();
    void RequireInitialized() const;

    std::vector<PendingNotification> pending_;
    std::string channel_;
    bool initialized_ = false;
};

}  // namespace braxel
