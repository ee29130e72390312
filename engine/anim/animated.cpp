#include "engine/anim/animated.h"

#include "engine/app/frame_loop.h"
#include "engine/core/clock.h"
#include "engine/core/roster.h"

namespace engine {
namespace {

Roster<Animated>& AllAnimated() {
    static auto& all = *new Roster<Animated>;
    return all;
}

}  // namespace

Animated::~Animated() {
    EndAnimating();
}

void Animated::BeginAnimating() {
    static const bool attached = [] {
        FrameLoop::Get().Attach(FrameStep::Animators, "animators", [] {
            AllAnimated().Each("animation", [](Animated& one) { one.Animate(Clock::Get().FrameTime()); });
        });
        return true;
    }();
    static_cast<void>(attached);
    AllAnimated().Join(*this);
}

void Animated::EndAnimating() {
    AllAnimated().Leave(*this);
}

}  // namespace engine
