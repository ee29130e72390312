#include "engine/app/frame_loop.h"

#include "engine/core/call_out.h"
#include "engine/core/clock.h"
#include "engine/core/main_thread_queue.h"
#include "engine/scene/routines.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"

namespace engine {

FrameLoop& FrameLoop::Get() {
    static FrameLoop& loop = *new FrameLoop;
    return loop;
}

FrameLoop::FrameLoop() {
    Attach(FrameStep::Begin, "clock", [] { Clock::Get().BeginFrame(); });
    Attach(FrameStep::Begin, "posted batch", [] { MainThreadQueue::Get().TakeBatch(); });
    Attach(FrameStep::Begin, "waits", [] { Routines::Get().BeginFrame(); });
    Attach(FrameStep::Posted, "posted actions", [] { MainThreadQueue::Get().RunBatch(); });
    Attach(FrameStep::Scenes, "scene load", [] { Scenes::Get().CompletePending(); });
    Attach(FrameStep::Start, "start", [] { World::Get().Start(); });
    Attach(FrameStep::Update, "update", [] { World::Get().Update(); });
    Attach(FrameStep::Routines, "routines", [] { Routines::Get().Step(); });
    Attach(FrameStep::LateStart, "start", [] { World::Get().Start(); });
    Attach(FrameStep::LateUpdate, "late update", [] { World::Get().LateUpdate(); });
    Attach(FrameStep::EndOfFrame, "routines", [] { Routines::Get().EndFrame(); });
    Attach(FrameStep::LastStart, "start", [] { World::Get().StartAll(); });
    Attach(FrameStep::Release, "release", [] { World::Get().ReleaseSome(); });
}

void FrameLoop::Attach(FrameStep step, std::string name, std::function<void()> function) {
    steps_.at(static_cast<std::size_t>(step)).push_back({std::move(name), std::move(function)});
}

void FrameLoop::RunFrame() {
    for (const auto& step : steps_) {
        for (std::size_t i = 0; i < step.size(); ++i) CallOut(step[i].name, {}, step[i].run);
    }
}

}  // namespace engine
