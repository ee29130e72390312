#include "framework/thread_manager.h"

#include <semaphore>
#include <thread>

#include "engine/core/call_out.h"
#include "engine/core/main_thread_queue.h"

namespace braxel {

void ThreadManager::ExecuteOnMainThread(std::function<void()> action, std::string name) {
    engine::MainThreadQueue::Get().Post(std::move(action), std::move(name));
}

void ThreadManager::ExecuteOnMainThreadAndCheckLogin(std::function<void()> action, std::string name) {
    if (isLoginComplete) ExecuteOnMainThread(std::move(action), std::move(name));
}

void ThreadManager::RunAsync(std::function<void()> action, std::string name) {
    static std::counting_semaphore places(8);
    places.acquire();
    std::thread([action = std::move(action), name = std::move(name)] {
        engine::CallOut(name, {}, action);
        places.release();
    }).detach();
}

}  // namespace braxel
