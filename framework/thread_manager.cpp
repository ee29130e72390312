#include "framework/thread_manager.h"

#include "engine/core/main_thread_queue.h"

namespace braxel {

void ThreadManager::ExecuteOnMainThread(std::function<void()> action, std::string name) {
    engine::MainThreadQueue::Get().Post(std::move(action), std::move(name));
}

void ThreadManager::ExecuteOnMainThreadAndCheckLogin(std::function<void()> action, std::string name) {
    if (isLoginComplete) ExecuteOnMainThread(std::move(action), std::move(name));
}

}  // namespace braxel
