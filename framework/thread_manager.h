#pragma once

#include <atomic>
#include <functional>
#include <string>

namespace braxel {

// Hands work from other threads to the main thread, which runs it in order in one of the next frames. An
// action that fails is logged under its name, and the others still run.
class ThreadManager {
public:
    static void ExecuteOnMainThread(std::function<void()> action, std::string name = "posted action");
    // For news from the server: drops the action for good when no login is complete at this moment.
    static void ExecuteOnMainThreadAndCheckLogin(std::function<void()> action,
                                                 std::string name = "server notification");

    // On a thread of its own, eight at a time: the caller waits for a free place.
    static void RunAsync(std::function<void()> action, std::string name = "background action");

    // Kept true by the account while its login is complete; read by the socket's threads.
    static inline std::atomic<bool> isLoginComplete = false;
};

}  // namespace braxel
