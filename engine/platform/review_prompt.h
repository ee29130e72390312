#pragma once

#include <functional>

namespace engine {

// The store's own question for a rating; where there is no store, a word of thanks.
class ReviewPrompt {
public:
    virtual ~ReviewPrompt() = default;
    virtual void Prepare(std::function<void(bool ready)> done) { done(true); }
    virtual void Show(std::function<void()> done);
};

}  // namespace engine
