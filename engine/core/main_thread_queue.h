#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <vector>

namespace engine {

// Work that other threads hand to the main thread. The frame loop takes all waiting actions when a frame
// begins, and runs them after the frame's input. Actions that are posted during a frame run in a later one.
class MainThreadQueue {
public:
    static MainThreadQueue& Get();

    // Can be called on any thread. The order is kept, and empty actions are ignored. `name` appears in the
    // log if the action fails.
    void Post(std::function<void()> action, std::string name = "posted action");

    void TakeBatch();
    void RunBatch();
    void Clear();  // call when the objects that the actions refer to are gone

private:
    struct Action {
        std::function<void()> run;
        std::string name;
    };

    std::mutex mutex_;
    std::vector<Action> waiting_;
    std::vector<Action> batch_;
};

}  // namespace engine
