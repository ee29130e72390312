#include "engine/platform/desktop_notifications.h"

#include <libnotify/notify.h>

#include "engine/core/log.h"
#include "engine/core/main_thread_queue.h"

namespace engine {

class DesktopNotifications::Desktop {
public:
    explicit Desktop(const std::string& applicationName) : ready_(notify_init(applicationName.c_str())) {}
    ~Desktop() {
        for (auto& [id, notice] : shown_) g_object_unref(notice);
        if (ready_) notify_uninit();
    }

    void Show(int id, const Record& record) {
        if (!ready_) return;
        Withdraw(id);
        // The service may interpret markup in the text.
        char* text = g_markup_escape_text(record.text.c_str(), -1);
        NotifyNotification* notice = notify_notification_new(record.title.c_str(), text, nullptr);
        g_free(text);
        GError* error = nullptr;
        if (notify_notification_show(notice, &error)) {
            shown_[id] = notice;
            return;
        }
        log::Info("the desktop shows no notifications: {}", error->message);
        g_error_free(error);
        g_object_unref(notice);
    }
    void Withdraw(int id) {
        const auto found = shown_.find(id);
        if (found == shown_.end()) return;
        notify_notification_close(found->second, nullptr);
        g_object_unref(found->second);
        shown_.erase(found);
    }

private:
    bool ready_;
    std::map<int, NotifyNotification*> shown_;
};

DesktopNotifications::DesktopNotifications(std::string applicationName) {
    thread_ = std::thread([this, applicationName = std::move(applicationName)] {
        Desktop desktop(applicationName);
        Run(desktop);
    });
}

DesktopNotifications::~DesktopNotifications() {
    {
        std::lock_guard lock(mutex_);
        ending_ = true;
    }
    changed_.notify_one();
    thread_.join();
}

int DesktopNotifications::Schedule(const Record& record, std::optional<int> id) {
    std::lock_guard lock(mutex_);
    if (!id) {
        while (scheduled_.contains(nextId_) || delivered_.contains(nextId_)) ++nextId_;
        id = nextId_++;
    }
    scheduled_[*id] = record;
    delivered_.erase(*id);
    changed_.notify_one();
    return *id;
}

void DesktopNotifications::CancelScheduled(int id) {
    std::lock_guard lock(mutex_);
    scheduled_.erase(id);
}

void DesktopNotifications::CancelShown(int id) {
    std::lock_guard lock(mutex_);
    if (delivered_.erase(id) > 0) withdrawn_.push_back(id);
    changed_.notify_one();
}

void DesktopNotifications::CancelAllScheduled() {
    std::lock_guard lock(mutex_);
    scheduled_.clear();
}

void DesktopNotifications::CancelAllShown() {
    std::lock_guard lock(mutex_);
    for (const auto& [id, record] : delivered_) withdrawn_.push_back(id);
    delivered_.clear();
    changed_.notify_one();
}

LocalNotifications::Status DesktopNotifications::GetStatus(int id) const {
    std::lock_guard lock(mutex_);
    return scheduled_.contains(id)   ? Status::Scheduled
           : delivered_.contains(id) ? Status::Delivered
                                     : Status::Unknown;
}

void DesktopNotifications::Run(Desktop& desktop) {
    std::unique_lock lock(mutex_);
    while (!ending_) {
        if (!withdrawn_.empty()) {
            const auto withdrawn = std::exchange(withdrawn_, {});
            lock.unlock();  // the desktop's service may be slow
            for (const int id : withdrawn) desktop.Withdraw(id);
            lock.lock();
            continue;
        }
        auto next = scheduled_.end();
        for (auto entry = scheduled_.begin(); entry != scheduled_.end(); ++entry) {
            if (next == scheduled_.end() || entry->second.fireTime < next->second.fireTime) next = entry;
        }
        if (next == scheduled_.end()) {
            changed_.wait(lock);
            continue;
        }
        // Doesn't use the game's clock, which belongs to the main thread.
        const WallTime now = std::chrono::system_clock::now();
        if (next->second.fireTime > now) {
            // Checks the time every minute, since the device's clock may be changed.
            const auto wake = std::min(next->second.fireTime, now + std::chrono::minutes(1));
            changed_.wait_until(lock, wake);
            continue;
        }
        const auto [id, record] = *next;
        scheduled_.erase(next);
        delivered_[id] = record;
        lock.unlock();
        desktop.Show(id, record);
        MainThreadQueue::Get().Post(
            [this, id = id, record = record] { onArrived.RaiseEach("notification arrived", id, record); },
            "notification arrived");
        lock.lock();
    }
}

}  // namespace engine
