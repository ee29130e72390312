#include "engine/platform/analytics.h"

#include <fstream>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/main_thread_queue.h"
#include "engine/data/json.h"

namespace engine {

void Analytics::CheckReady(std::function<void(bool ready)> done) {
    MainThreadQueue::Get().Post(
        [this, done = std::move(done)] {
            ready_ = true;
            done(true);
        },
        "analytics ready");
}

void Analytics::Log(const std::string& event, std::optional<std::pair<std::string, std::int64_t>> number) {
    if (!ready_) return;
    Json line{
        {"time",
         std::chrono::duration_cast<std::chrono::seconds>(Clock::Get().Now().time_since_epoch()).count()},
        {"user", user_},
        {"event", event}};
    if (number) line[number->first] = number->second;
    Write(line.dump());
}

void Analytics::Write(const std::string& line) {
    if (file_.empty()) return;
    std::ofstream stream(file_, std::ios::app);
    if (!(stream << line << '\n')) log::Warning("analytics can't be written to {}", file_.string());
}

}  // namespace engine
