#pragma once

namespace engine {

// Base of everything that is advanced once a frame in FrameStep::Animators, in the order of the calls to
// BeginAnimating.
class Animated {
public:
    virtual ~Animated();

protected:
    // Between these two calls Animate runs once a frame.
    void BeginAnimating();
    void EndAnimating();
    virtual void Animate(float seconds) = 0;
};

}  // namespace engine
