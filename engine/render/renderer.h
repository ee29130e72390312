#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <vector>

#include "engine/core/math.h"

namespace engine {

struct Picture {
    void Save(const std::filesystem::path& file) const;  // as PNG
    Color At(int x, int y) const;                        // from the upper left corner

    glm::ivec2 size{0, 0};
    std::vector<std::uint8_t> rgba;  // by rows from the top
};

// Draws all cameras and canvases of the scene. Needs the window's drawing surface.
class Renderer {
public:
    static Renderer& Get();

    // Answers whether there is a new picture to be shown: a frame in which nothing changed is not drawn.
    bool DrawFrame();
    // Draws the next frame in any case.
    void Redraw() { redraw_ = true; }
    // The window as it looks now.
    Picture TakePicture();

    struct Figures {
        int drawCalls = 0;
        int triangles = 0;
    };
    const Figures& LastPicture() const { return figures_; }

private:
    Renderer();
    ~Renderer();
    void Draw(unsigned framebuffer);

    struct State;
    std::unique_ptr<State> state_;
    Figures figures_;
    bool redraw_ = true;
};

}  // namespace engine
