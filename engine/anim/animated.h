#pragma once

namespace engine {

// What moves in the animators' step of each frame, after the tweens, in the order in which it began.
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
