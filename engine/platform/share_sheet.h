#pragma once

#include <functional>
#include <string>

namespace engine {

// Shares a text with another program of the player's choice.
class ShareSheet {
public:
    enum class Result { Shared, Cancelled };

    virtual ~ShareSheet() = default;
    virtual void Share(const std::string& text, std::function<void(Result, const std::string& target)> done);
};

}  // namespace engine
