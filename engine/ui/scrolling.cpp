#include "engine/ui/scrolling.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/app/frame_loop.h"
#include "engine/app/screen.h"
#include "engine/core/call_out.h"
#include "engine/core/clock.h"

namespace engine {

namespace {

// Places of those that stopped meanwhile are empty until the step has ended.
std::vector<Scrolling*>& All() {
    static auto& all = *new std::vector<Scrolling*>;
    return all;
}

}  // namespace

template <class Step>
static void ForAll(const char* name, Step step) {
    auto& all = All();
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (all[i]) CallOut(name, {}, [&] { step(*all[i]); });
    }
    std::erase(all, nullptr);
}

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
            ForAll("scrolling", [](Scrolling& part) { part.MoveOn(Clock::Get().FrameTime()); });
        });
        FrameLoop::Get().Attach(FrameStep::LastStart, "scroll positions",
                                [] { ForAll("scroll position", [](Scrolling& part) { part.Settle(); }); });
        return true;
    }();
    static_cast<void>(attached);
    if (std::ranges::find(All(), this) == All().end()) All().push_back(this);
}

void Scrolling::EndScrolling() {
    std::ranges::replace(All(), this, static_cast<Scrolling*>(nullptr));
}

}  // namespace engine
