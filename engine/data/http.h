#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct HttpRequest {
    std::string url;
    std::vector<std::pair<std::string, std::string>> form;  // sent as POST in this order, unless empty
    std::chrono::milliseconds timeout{10'000};              // for the whole exchange
    std::size_t largestAnswer = 16 << 20;
};

struct HttpAnswer {
    enum class Result { Success, NoConnection, Untrusted, HttpError, BadData };

    Result result = Result::NoConnection;
    int status = 0;
    std::string body;
    std::string error;  // the reason of a failure; never contains values of the form
};

// Sends a request in the background. `done` runs on the main thread. Only http and https are supported, and
// certificates are checked.
void SendHttp(HttpRequest request, std::function<void(const HttpAnswer&)> done);

}  // namespace engine
