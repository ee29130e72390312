#include "engine/ui/scrolling.h"

#include <cmath>

#include "engine/app/frame_loop.h"
#include "engine/app/screen.h"
#include "engine/core/clock.h"
#include "engine/core/roster.h"

namespace engine {
namespace {

Roster<Scrolling>& AllScrolling() {
    static auto& all = *new Roster<Scrolling>;
    return all;
}

}  // namespace

float WholePixels(float units) {
    const float scale = Screen::Get().PixelsPerUnit();
    return scale > 0 ? std::round(units * scale) / scale : units;
}

Scrolling::~Scrolling() {
    EndScrolling();
}

void Scrolling::BeginScrolling() {
    static const bool attached = [] {
        FrameLoop::Get().Attach(FrameStep::Scrolling, "scrolling", [] {
            AllScrolling().Each("scrolling", [](Scrolling& part) { part.MoveOn(Clock::Get().FrameTime()); });
        });
        FrameLoop::Get().Attach(FrameStep::LastStart, "scroll positions", [] {
            AllScrolling().Each("scroll position", [](Scrolling& part) { part.Settle(); });
        });
        return true;
    }();
    static_cast<void>(attached);
    AllScrolling().Join(*this);
}

void Scrolling::EndScrolling() {
    AllScrolling().Leave(*this);
}

}  // namespace engine
