#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <vector>

#include "engine/core/math.h"

namespace engine {

struct Picture {
    glm::ivec2 size{0, 0};
    std::vector<std::uint8_t> rgba;  // by rows from the top

    void Save(const std::filesystem::path& file) const;  // as PNG
    Color At(int x, int y) const;
};

// Draws all cameras and canvases of the scene. Needs the window's drawing surface.
class Renderer {
public:
    static Renderer& Get();

    // Answers whether there is a new picture: a frame in which nothing changed costs no drawing.
    bool DrawFrame();
    // The whole window as it would be drawn now.
    Picture TakePicture();

    struct Figures {
        int drawCalls = 0;
        int triangles = 0;
        std::size_t textureBytes = 0;
    };
    const Figures& LastFrame() const { return figures_; }

private:
    Renderer();
    ~Renderer();
    void Draw(unsigned framebuffer);

    struct State;
    std::unique_ptr<State> state_;
    Figures figures_;
};

}  // namespace engine
