#include "engine/core/main_thread_queue.h"

#include <utility>

#include "engine/core/call_out.h"

namespace engine {

MainThreadQueue& MainThreadQueue::Get() {
    // Never destroyed, since other threads may post until the program ends.
    static MainThreadQueue& queue = *new MainThreadQueue;
    return queue;
}

void MainThreadQueue::Post(std::function<void()> action, std::string name) {
    if (!action) return;
    std::lock_guard lock(mutex_);
    waiting_.push_back({std::move(action), std::move(name)});
}

void MainThreadQueue::TakeBatch() {
    std::lock_guard lock(mutex_);
    std::move(waiting_.begin(), waiting_.end(), std::back_inserter(batch_));
    waiting_.clear();
}

void MainThreadQueue::RunBatch() {
    const auto batch = std::exchange(batch_, {});
    for (const Action& action : batch) CallOut(action.name, {}, action.run);
}

void MainThreadQueue::Clear() {
    TakeBatch();
    batch_.clear();
}

}  // namespace engine
