#pragma once

#include <asio.hpp>
#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "net/connect_error.h"

namespace braxel {

// The socket on a thread of its own, which alone touches it. Takes orders from the main thread and reports
// back to it; frames from the server go to MsgHander.
class SocketThread {
public:
    // The outcome of `Connect`, and later the end of that connection. Names the attempt that it belongs to,
    // since the next may have begun meanwhile.
    using Report = std::function<void(int attempt, ConnectError error)>;

    explicit SocketThread(Report report);
    ~SocketThread();

    // Replaces the connection that was there.
    void Connect(int attempt, std::string host, std::string port);
    void Write(std::string frame);
    void Close();

private:
    class Line;

    asio::io_context io_{1};
    asio::executor_work_guard<asio::io_context::executor_type> work_ = asio::make_work_guard(io_);
    Report report_;
    std::shared_ptr<Line> line_;
    std::thread thread_;
};

}  // namespace braxel
