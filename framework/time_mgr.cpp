#include "framework/time_mgr.h"

#include <limits>

namespace braxel {

using std::chrono::seconds;

std::int64_t TimeMgr::TimeStamp() const {
    if (serverTime_ != 0) return serverTime_ + static_cast<std::int64_t>(SecondsSinceAnchor());
    return std::chrono::floor<seconds>(engine::Clock::Get().Now()).time_since_epoch().count();
}

engine::WallTime TimeMgr::Now() const {
    if (serverTime_ == 0) return engine::Clock::Get().Now();
    const std::chrono::duration<double> passed(SecondsSinceAnchor());
    return engine::WallTime(seconds(serverTime_)) +
           std::chrono::duration_cast<engine::WallTime::duration>(passed);
}

int TimeMgr::GetOffestSeconds(std::int64_t targetTime) const {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<std::int64_t>(targetTime - TimeStamp(), Limits::min(), Limits::max()));
}

engine::WallTime::duration TimeMgr::GetTimeSpan(std::int64_t targetTime) const {
    return Now() - engine::WallTime(seconds(targetTime));
}

void TimeMgr::SetTime(std::int64_t time) {
    if (serverTime_ != 0 && time <= TimeStamp()) return;
    serverTime_ = time;
    anchorReal_ = engine::Clock::Get().RealTime();
}

}  // namespace braxel
