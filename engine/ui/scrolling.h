#pragma once

namespace engine {

// How far one notch of the wheel moves, in units.
inline constexpr float kWheelNotch = 150;

// The nearest way of whole pixels. Things that move by it keep their place between pixels, so that the text
// and pictures on them move as one.
float WholePixels(float units);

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
