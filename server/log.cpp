#include "server/log.h"

#include <chrono>
#include <cstdio>
#include <mutex>

namespace server {

namespace {

// Unlike fmt::print, fputs doesn't throw when the terminal is gone or the disk is full.
void Print(const std::string& line) {
    std::fputs(("server: " + line + "\n").c_str(), stderr);
}

}  // namespace

void LogLine(const std::string& line) {
    using std::chrono::steady_clock;
    constexpr int kMaxLinesAMinute = 300;
    static std::mutex mutex;
    static steady_clock::time_point minute;
    static int lines = 0;

    const std::lock_guard lock(mutex);
    if (const auto now = steady_clock::now(); now - minute >= std::chrono::minutes(1)) {
        if (lines > kMaxLinesAMinute)
            Print(fmt::format("{} more lines were dropped", lines - kMaxLinesAMinute));
        minute = now;
        lines = 0;
    }
    if (++lines <= kMaxLinesAMinute) Print(line);
}

}  // namespace server
