#include "framework/boot/task_mgr.h"

#include "engine/app/frame_loop.h"
#include "engine/core/clock.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(TaskMgr);

void TaskMgr::OnCreate() {
    Instance = this;
    engine::FrameLoop::Get().Attach(engine::FrameStep::Posted, "timers",
                                    engine::Weak(this, [this] { Tick(); }));
}

void TaskMgr::addTask(float timeDelay, bool repeat, TimeTaskDelegate timeTaskCallback) {
    tasks_.push_back({timeDelay, timeDelay, repeat, std::move(timeTaskCallback)});
}

bool TaskMgr::removeTask(const TimeTaskDelegate& taskToRemove) {
    const auto found = std::ranges::find_if(
        tasks_, [&](const TimeTask& task) { return !task.isOver && task.callback == taskToRemove; });
    if (found == tasks_.end()) return false;
    found->isOver = true;
    return true;
}

void TaskMgr::Tick() {
    std::erase_if(tasks_, [](const TimeTask& task) { return task.isOver || task.callback.IsGone(); });
    for (std::size_t i = 0; i < tasks_.size(); ++i) {
        TimeTask& task = tasks_[i];
        if (task.isOver || task.callback.IsGone()) continue;
        task.timeLeft -= engine::Clock::Get().FrameTime();
        if (task.timeLeft > 0) continue;
        task.timeLeft = task.period;
        task.isOver = !task.repeats;
        engine::CallOut("timer", {}, task.callback);
    }
}

}  // namespace braxel
