#pragma once

#include <deque>

#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace braxel {

// Names a method of an object: TimeTaskDelegate(this, &MessageCell::OnLongPress).
using TimeTaskDelegate = engine::Delegate<>;

// Timers on frame time. They outlive scenes, but not the object that their callback belongs to.
class TaskMgr : public engine::Component {
public:
    static inline engine::Ref<TaskMgr> Instance;

    // The callback runs once a frame at most, so a period of 0 repeats every frame.
    void addTask(float timeDelay, bool repeat, TimeTaskDelegate timeTaskCallback);
    // Removes the earliest timer with that callback, also from within a callback.
    bool removeTask(const TimeTaskDelegate& taskToRemove);

    void OnCreate() override;
    // The frame loop's step for timers.
    void Tick();

private:
    struct TimeTask {
        float timeLeft;
        float period;
        bool repeats;
        TimeTaskDelegate callback;
        bool isOver = false;
    };

    std::deque<TimeTask> tasks_;  // callbacks add to it while it is walked
};

}  // namespace braxel
