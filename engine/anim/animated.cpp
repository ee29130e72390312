#include "engine/anim/animated.h"

#include "engine/app/frame_loop.h"
#include "engine/core/clock.h"
#include "engine/core/roster.h"

namespace engine {
namespace {

Roster<Animated>& All() {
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
            All().Each("animation", [](Animated& one) { one.Animate(Clock::Get().FrameTime()); });
        });
        return true;
    }();
    static_cast<void>(attached);
    All().Join(*this);
}

void Animated::EndAnimating() {
    All().Leave(*this);
}

}  // namespace engine
