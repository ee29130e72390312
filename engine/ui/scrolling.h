#pragma once

namespace engine {

// What moves in the scrolling step of each frame, in the order in which it began to take part.
class Scrolling {
public:
    virtual ~Scrolling();

protected:
    // Between these two calls MoveOn runs once a frame.
    void BeginScrolling();
    void EndScrolling();
    virtual void MoveOn(float seconds) = 0;
    // Before the frame is drawn, when layout has its last say.
    virtual void Settle() {}
};

}  // namespace engine
