#include "tools/week_of_play/frame_times.h"

#include <fmt/format.h>
#include <time.h>

namespace {

double Milliseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

constexpr std::array kNames{"begin",    "input",      "posted",    "scenes",    "start",  "update",
                            "routines", "tweens",     "animators", "scrolling", "start",  "late update",
                            "the end",  "last start", "layout",    "drawing",   "release"};

}  // namespace

FrameTimes::Moment FrameTimes::Moment::Now() {
    return {Milliseconds(CLOCK_THREAD_CPUTIME_ID), Milliseconds(CLOCK_MONOTONIC)};
}

FrameTimes::FrameTimes(std::function<std::string()> place, std::function<std::string()> trail)
    : place_(std::move(place)), trail_(std::move(trail)) {
    static_assert(kNames.size() == kSteps);
    for (std::size_t step = 0; step < kSteps; ++step) {
        engine::FrameLoop::Get().Attach(static_cast<engine::FrameStep>(step), "measuring", [this, step] {
            ends_[step] = Moment::Now();
            if (step + 1 == kSteps) EndFrame();
        });
    }
}

void FrameTimes::EndFrame() {
    const std::string place = place_();
    if (place.empty()) return;
    constexpr auto kDraw = static_cast<std::size_t>(engine::FrameStep::Draw);
    const double drew = ends_[kDraw].worked - ends_[kDraw - 1].worked;
    const double worked = ends_.back().worked - ends_.front().worked - drew;
    Screen& screen = screens[place];
    ++screen.frames;
    screen.longest = std::max(screen.longest, worked);
    screen.longestDrawing = std::max(screen.longestDrawing, drew);
    screen.longestOnTheClock = std::max(screen.longestOnTheClock, ends_.back().clock - ends_.front().clock);
    ++frames;
    above4 += worked > 4;
    above16 += worked > 16;
    if (worked <= 4) return;
    std::string line = fmt::format("{:5.1f} ms {}:", worked, place);
    for (std::size_t step = 1; step < kSteps; ++step) {
        const double part = ends_[step].worked - ends_[step - 1].worked;
        if (part > 0.5) line += fmt::format(" {} {:.1f}", kNames.at(step), part);
    }
    slow.push_back(line + " | " + trail_());
}
