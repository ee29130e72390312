#pragma once

#include <array>
#include <deque>
#include <functional>
#include <string>

namespace engine {

// The steps of a frame in their order. Parts of the engine, and the framework's pumps, attach what they do.
enum class FrameStep {
    Begin,  // clocks advance, screen size, the posted batch is taken
    Input,
    Posted,  // actions posted to the main thread, then timers
    Scenes,  // a scene load asked for in an earlier frame completes
    Start,   // OnStart of everything created since
    Update,  // OnUpdate, in the order the components were created
    Routines,
    Tweens,
    Animators,  // then timelines, particles and moving pictures
    Scrolling,  // scroll views and lists move and report it
    LateStart,
    LateUpdate,
    EndOfFrame,  // routines that wait for it
    LastStart,   // nothing is ever drawn unstarted
    Layout,
    Draw,
    Release,  // memory of what was destroyed
    Count
};

class FrameLoop {
public:
    static FrameLoop& Get();

    // Functions of one step run in the order in which they were attached, after the scene's own part in it.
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
