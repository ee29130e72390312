#pragma once

#include <memory>
#include <string>

#include "engine/core/math.h"

namespace engine {

struct WindowOptions {
    std::string title;
    glm::ivec2 size{0, 0};  // in pixels; 0 takes a portrait that fits the display
    bool headless = false;  // draws in memory, without a display
};

// The program's one window with its drawing surface. It feeds Input and App with what the player does.
class Window {
public:
    explicit Window(const WindowOptions& options);
    ~Window();

    // In the step that begins a frame.
    void PollEvents();
    // Shows what was drawn.
    void Present();
    void Resize(glm::ivec2 pixels);

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
