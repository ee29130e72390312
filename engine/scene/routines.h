#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/routine.h"

namespace engine {

class Component;

// All running routines, and the steps of a frame in which they are resumed.
class Routines {
public:
    static Routines& Get();

    RoutineHandle Start(Component& owner, Routine routine, std::shared_ptr<void> keptAlive,
                        std::function<void()> ending);
    void EndAllOf(Component& owner);

    void BeginFrame();  // checks whether their waits are over
    void Step();
    void EndFrame();

private:
    friend class RoutineRun;

    void Ended(Component& owner);
    template <class IsDue>
    void Continue(IsDue isDue);

    std::vector<std::shared_ptr<RoutineRun>> runs_;  // in the order in which they were started
    bool hasEnded_ = false;
    bool endingFrame_ = false;
};

}  // namespace engine
