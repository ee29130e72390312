#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/app/frame_loop.h"

// Measures the main thread's CPU time per frame, since real time would include other processes and the
// threads of the software renderer. Rendering is measured separately, since a GPU would do much of it. There
// can be one per program, and it measures until the end.
class FrameTimes {
public:
    // `place` returns the screen to which a frame belongs, or an empty text for frames that don't count.
    // `trail` returns the latest actions on it.
    FrameTimes(std::function<std::string()> place, std::function<std::string()> trail);

    struct Screen {
        int frames = 0;
        double longest = 0, longestDrawing = 0, longestOnTheClock = 0;  // milliseconds
    };
    std::map<std::string, Screen> screens;

    int frames = 0, above4 = 0, above16 = 0;
    std::vector<std::string> slow;  // describes each frame above 4 ms

private:
    static constexpr std::size_t kSteps = static_cast<std::size_t>(engine::FrameStep::Count);

    void EndFrame();

    std::function<std::string()> place_, trail_;
    struct Moment {
        double worked = 0, clock = 0;
        static Moment Now();
    };
    std::array<Moment, kSteps> ends_;
};
