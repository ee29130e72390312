#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <queue>

namespace engine {

// Threads for work that would hold up a frame. They run until the program ends.
class Workers {
public:
    explicit Workers(unsigned threads);
    Workers(const Workers&) = delete;
    Workers& operator=(const Workers&) = delete;

    void Add(std::function<void()> work);  // begun in this order

private:
    void Run();

    std::mutex mutex_;
    std::condition_variable wake_;
    std::queue<std::function<void()>> waiting_;
};

}  // namespace engine
