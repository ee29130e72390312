#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/routine.h"

namespace engine {

struct HttpRequest {
    std::string url;
    std::vector<std::pair<std::string, std::string>> form;  // sent as POST, in this order, when there are any
    std::chrono::milliseconds timeout{10'000};              // for the whole exchange
    std::size_t largestAnswer = 16 << 20;
};

struct HttpAnswer {
    enum class Result { Success, NoConnection, HttpError, BadData };

    Result result = Result::NoConnection;
    int status = 0;
    std::string body;
    std::string error;  // what went wrong; never holds the form's values
};

// Sends in the background. `done` runs on the main thread; the returned wait is over from then on. Only http
// and https, certificates are checked.
std::shared_ptr<Wait> SendHttp(HttpRequest request, std::function<void(const HttpAnswer&)> done);

}  // namespace engine
