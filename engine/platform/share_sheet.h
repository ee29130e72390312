#pragma once

#include <functional>
#include <string>

namespace engine {

// Hands a text to another program of the player's choice.
class ShareSheet {
public:
    enum class Result { Shared, Cancelled };

    virtual ~ShareSheet() = default;
    virtual void Share(const std::string& text, std::function<void(Result, const std::string& target)> done);
};

}  // namespace engine
