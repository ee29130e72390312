#pragma once

#include <functional>

namespace engine {

// Asks for a rating in the store. Without a store it only thanks the player.
class ReviewPrompt {
public:
    virtual ~ReviewPrompt() = default;
    virtual void Prepare(std::function<void(bool ready)> done) { done(true); }
    virtual void Show(std::function<void()> done);
};

}  // namespace engine
