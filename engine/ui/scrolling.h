#pragma once

namespace engine {

// The distance of one wheel notch, in units.
inline constexpr float kWheelNotch = 150;

// Rounds a distance to whole pixels. Objects that move by such distances keep their subpixel offset, so that
// texts and pictures on them don't jitter.
float WholePixels(float units);

// Base of everything that is advanced once a frame in FrameStep::Scrolling, in the order of the calls to
// BeginScrolling.
class Scrolling {
public:
    virtual ~Scrolling();

protected:
    // Between these two calls MoveOn runs once a frame.
    void BeginScrolling();
    void EndScrolling();
    virtual void MoveOn(float seconds) = 0;
    // Called before the frame is drawn, after layout.
    virtual void Settle() {}
};

}  // namespace engine
