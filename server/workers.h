#pragma once

#include <asio.hpp>
#include <functional>
#include <stop_token>

namespace server {

// A thread pool for work that would delay requests. Its threads have the same priority as the server's main
// thread. With a lower one they could hold allocator locks for which that thread has to wait (priority
// inversion).
class Workers {
public:
    // Runs on the server's thread, in a transaction.
    using Completion = std::function<void()>;
    // Runs on a worker thread. It should end soon after a stop was requested.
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
