#include "server/log.h"

#include <chrono>
#include <cstdio>
#include <map>
#include <mutex>

namespace server {

namespace {

// Unlike fmt::print, fputs doesn't throw when the terminal is gone or the disk is full.
void Print(const std::string& line) {
    std::fputs(("server: " + line + "\n").c_str(), stderr);
}

// The lines of one kind in the current minute.
class Minute {
public:
    // If a player is given, this line also counts for a lower limit of that player.
    void Write(const std::string& line, std::int64_t player = 0) {
        using std::chrono::steady_clock;
        constexpr int kMaxLines = 300, kMaxLinesOfPlayer = 5;
        const std::lock_guard lock(mutex_);
        if (const auto now = steady_clock::now(); now - start_ >= std::chrono::minutes(1)) {
            if (lines_ > kMaxLines) Print(fmt::format("{} more lines were dropped", lines_ - kMaxLines));
            start_ = now;
            lines_ = 0;
            ofPlayers_.clear();
        }
        if (player != 0 && ++ofPlayers_[player] > kMaxLinesOfPlayer) return;
        if (++lines_ <= kMaxLines) Print(line);
    }

private:
    std::mutex mutex_;
    std::chrono::steady_clock::time_point start_;
    int lines_ = 0;
    std::map<std::int64_t, int> ofPlayers_;
};

}  // namespace

void LogLine(const std::string& line) {
    static Minute minute;
    minute.Write(line);
}

void LogReport(std::int64_t player, const std::string& line) {
    static Minute minute;
    minute.Write(line, player);
}

}  // namespace server
