#pragma once

#include <cstdint>

#include "engine/core/clock.h"
#include "framework/singleton.h"

namespace braxel {

// The server's clock, against which all deadlines are computed: the latest server time received, plus the
// time since then. Changes of the device's date don't affect it. Before any server time it is the device's
// clock.
class TimeMgr : public VuvuSingleton<TimeMgr> {
public:
    std::int64_t TimeStamp() const;  // Unix seconds
    engine::WallTime Now() const;
    int GetOffestSeconds(std::int64_t targetTime) const;  // seconds left; negative for a time in the past
    engine::WallTime::duration GetTimeSpan(std::int64_t targetTime) const;  // time passed since a moment

    // Takes over a message's server time. Messages can only be late, so an earlier time than the current one
    // is ignored.
    void SetTime(std::int64_t time);

private:
    double SecondsSinceAnchor() const { return engine::Clock::Get().RealTime() - anchorReal_; }

    std::int64_t serverTime_ = 0;
    double anchorReal_ = 0;
};

}  // namespace braxel
