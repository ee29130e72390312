#pragma once

#include <functional>
#include <utility>

namespace braxel {

// The callback of a caller that may not need the result any more. The service completes it with the reply.
// The caller keeps it (as a shared_ptr), and sets IsCanceled to ignore a late reply.
template <class T>
class CancelableTask {
public:
    explicit CancelableTask(std::function<void(const T&)> callback) : callback_(std::move(callback)) {}

    void Complete(const T& reply) {
        if (!IsCanceled && callback_) callback_(reply);
    }

    bool IsCanceled = false;

private:
    std::function<void(const T&)> callback_;
};

}  // namespace braxel
