#pragma once

#include <asio.hpp>
#include <functional>
#include <stop_token>

namespace server {

// A thread pool for work that would keep requests waiting. Its threads have the same priority as the
// one that answers, or that one would wait for allocator locks that they hold (priority inversion).
class Workers {
public:
    // Runs on the server's thread, in a transaction.
    using Completion = std::function<void()>;
    // Runs on a worker, and should end soon after a stop was requested.
    using Work = std::function<Completion(std::stop_token)>;

    explicit Workers(std::function<void(Completion)> complete) : complete_(std::move(complete)) {}
    // Asks running work to stop, and drops all waiting work. No completion is called.
    ~Workers();

    void Run(Work work);

private:
    std::function<void(Completion)> complete_;
    std::stop_source stop_;
    asio::thread_pool pool_{std::max(std::thread::hardware_concurrency() / 2, 1u)};
};

}  // namespace server
