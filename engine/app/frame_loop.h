#pragma once

#include <array>
#include <deque>
#include <functional>
#include <string>

namespace engine {

// The steps of a frame, in order. Parts of the engine and the framework attach their functions to them.
enum class FrameStep {
    Begin,  // advances the clock, updates the screen size and takes the posted actions
    Input,
    Posted,  // actions posted to the main thread, then timers
    Scenes,  // completes a scene change that was requested in an earlier frame
    Start,   // OnStart of new components
    Update,  // OnUpdate, in the order in which the components were created
    Routines,
    Tweens,
    Animators,  // then timelines, particles and moving pictures
    Scrolling,  // scroll views and lists move, and raise their events
    LateStart,
    LateUpdate,
    EndOfFrame,  // routines that wait for the end of the frame
    LastStart,   // OnStart again, so that nothing is drawn before it
    Layout,
    Draw,
    Release,  // frees the memory of destroyed objects
    Count
};

class FrameLoop {
public:
    static FrameLoop& Get();

    // Functions of one step run in the order in which they were attached, after the step's own work.
    void Attach(FrameStep step, std::string name, std::function<void()> function);
    void RunFrame();

private:
    FrameLoop();

    struct Attached {
        std::string name;
        std::function<void()> run;
    };
    std::array<std::deque<Attached>, static_cast<std::size_t>(FrameStep::Count)> steps_;
};

}  // namespace engine
