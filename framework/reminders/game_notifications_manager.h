#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "framework/reminders/reminder_file.h"

namespace braxel {

// Holds reminders back while the game is in the foreground, and schedules them with the system when it goes
// to the background. "notifications.bin" preserves them between starts.
class GameNotificationsManager : public engine::Component {
public:
    static inline engine::Ref<GameNotificationsManager> Instance;

    // Creates the channel for all reminders, and loads those of the last run. Call once.
    void Initialize(const engine::LocalNotifications::Channel& channel);
    bool Initialized() const { return initialized_; }

    // These throw if they are called before Initialize.
    void ScheduleNotification(int id, engine::LocalNotifications::Record record);
    void CancelNotification(int id);   // one that is still waiting
    void DismissNotification(int id);  // one that is visible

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
