#pragma once

#include <atomic>
#include <functional>
#include <string>

namespace braxel {

// Passes work from other threads to the main thread, which runs it in order in one of the next frames. If an
// action fails, that is logged under its name, and the others still run.
class ThreadManager {
public:
    static void ExecuteOnMainThread(std::function<void()> action, std::string name = "posted action");
    // For messages from the server: drops the action if no login is complete when it is called.
    static void ExecuteOnMainThreadAndCheckLogin(std::function<void()> action,
                                                 std::string name = "server notification");

    // Runs an action on a separate thread. At most eight run at once; the caller waits for a free one.
    static void RunAsync(std::function<void()> action, std::string name = "background action");

    // Set while the login is complete. Read by the socket's threads.
    static inline std::atomic<bool> isLoginComplete = false;
};

}  // namespace braxel
