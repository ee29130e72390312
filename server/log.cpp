#include "server/log.h"

#include <chrono>
#include <cstdio>
#include <mutex>

namespace server {

void LogLine(const std::string& line) {
    using std::chrono::steady_clock;
    constexpr int kMaxLinesAMinute = 300;
    static std::mutex mutex;
    static steady_clock::time_point minute;
    static int lines = 0;

    const std::lock_guard lock(mutex);
    if (const auto now = steady_clock::now(); now - minute >= std::chrono::minutes(1)) {
        if (lines > kMaxLinesAMinute) fmt::print(stderr, "server: {} more lines\n", lines - kMaxLinesAMinute);
        minute = now;
        lines = 0;
    }
    if (++lines <= kMaxLinesAMinute) fmt::print(stderr, "server: {}\n", line);
}

}  // namespace server
