#include "framework/reminders/game_notifications_manager.h"

#include <stdexcept>

#include "engine/app/app.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/platform/platform.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "framework/reminders/local_notification_service.h"

namespace braxel {
namespace {

using namespace std::chrono_literals;

engine::LocalNotifications& Machine() {
    return *engine::Platform::Get().notifications;
}

std::filesystem::path File() {
    return engine::Folders::Get().persistentData / "notifications.bin";
}

std::vector<PendingNotification> LoadSaved() {
    if (!std::filesystem::exists(File())) return {};
    try {
        return ReadReminders(engine::ReadFile(File()));
    } catch (const std::exception& error) {
        engine::log::Warning("{} is damaged and is ignored: {}", File().string(), error.what());
        return {};
    }
}

}  // namespace

REGISTER_COMPONENT(GameNotificationsManager);

void GameNotificationsManager::OnCreate() {
    Instance = this;
    Braxel::LocalNotificationService().Init();
}

void GameNotificationsManager::Initialize(const engine::LocalNotifications::Channel& channel) {
    if (initialized_) throw std::logic_error("NotificationsManager already initialized.");
    initialized_ = true;
    channel_ = channel.id;
    Machine().RegisterChannel(channel);
    if (Machine().GetPermission() == engine::LocalNotifications::Permission::NotAsked) {
        Machine().AskPermission();
    }
    engine::App::Get().onPause.Add(this, &GameNotificationsManager::OnBackground);
    engine::App::Get().onResume.Add(this, &GameNotificationsManager::OnForeground);
    pending_ = LoadSaved();
    OnForeground();
}

void GameNotificationsManager::ScheduleNotification(int id, engine::LocalNotifications::Record record) {
    RequireInitialized();
    record.channel = channel_;
    pending_.push_back({id, std::move(record)});
}

void GameNotificationsManager::CancelNotification(int id) {
    RequireInitialized();
    Machine().CancelScheduled(id);
    const auto found = std::ranges::find(pending_, id, &PendingNotification::id);
    if (found != pending_.end()) pending_.erase(found);
}

void GameNotificationsManager::DismissNotification(int id) {
    RequireInitialized();
    Machine().CancelShown(id);
}

void GameNotificationsManager::OnForeground() {
    Machine().CancelAllScheduled();
    std::erase_if(pending_, [now = engine::Clock::Get().Now()](const PendingNotification& reminder) {
        return reminder.record.fireTime <= now;
    });
    for (PendingNotification& reminder : pending_) reminder.scheduled = false;
}

void GameNotificationsManager::OnBackground() {
    std::erase_if(pending_, [soon = engine::Clock::Get().Now() + 2s](const PendingNotification& reminder) {
        return !reminder.scheduled && reminder.record.fireTime < soon;
    });
    std::ranges::stable_sort(pending_, {}, [](const auto& reminder) { return reminder.record.fireTime; });
    int badge = 0;
    for (PendingNotification& reminder : pending_) {
        if (reminder.scheduled) continue;  // a second pause without a return
        auto numbered = reminder.record;
        numbered.badgeNumber = ++badge;
        reminder.id = Machine().Schedule(numbered, reminder.id);
        reminder.scheduled = true;
    }
    engine::ReplaceFile(File(), WriteReminders(pending_));
}

void GameNotificationsManager::RequireInitialized() const {
    if (!initialized_) throw std::logic_error("Must call Initialize() first.");
}

}  // namespace braxel
