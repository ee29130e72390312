#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/app/frame_loop.h"

// How long the main thread works on each frame. Its processor time counts, since other programs, and the
// threads that draw in software, share the same cores. The step that draws stands apart: most of it is the
// work of a graphics card, where there is none. One in each program, to its end.
class FrameTimes {
public:
    // `place` answers which screen a frame belongs to, none for those that don't count, and `trail` what
    // has been done to it.
    FrameTimes(std::function<std::string()> place, std::function<std::string()> trail);

    struct Screen {
        int frames = 0;
        double longest = 0, longestDrawing = 0, longestOnTheClock = 0;  // milliseconds
    };
    std::map<std::string, Screen> screens;

    int frames = 0, above4 = 0, above16 = 0;
    std::vector<std::string> slow;  // what each above 4 ms was busy with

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
