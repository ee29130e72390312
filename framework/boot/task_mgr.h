#pragma once

#include <deque>

#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace braxel {

// Names a method of an object: TimeTaskDelegate(this, &MessageCell::OnLongPress).
using TimeTaskDelegate = engine::Delegate<>;

// Timers on frame time. They outlive scenes, but end with the object that owns their callback.
class TaskMgr : public engine::Component {
public:
    static inline engine::Ref<TaskMgr> Instance;

    // The callback runs at most once a frame, so a period of 0 repeats every frame.
    void addTask(float timeDelay, bool repeat, TimeTaskDelegate timeTaskCallback);
    // Removes the earliest timer with that callback. Can be called from within a callback.
    bool removeTask(const TimeTaskDelegate& taskToRemove);

    void OnCreate() override;
    // Called by the frame loop.
    void Tick();

private:
    struct TimeTask {
        float timeLeft;
        float period;
        bool repeats;
        TimeTaskDelegate callback;
        bool isOver = false;
    };

    std::deque<TimeTask> tasks_;  // a deque, since callbacks may add tasks during the iteration
};

}  // namespace braxel
