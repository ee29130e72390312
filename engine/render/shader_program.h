#pragma once

#include <vector>

#include "engine/render/material.h"

namespace engine {

// A compiled shader program for one kind of material.
class ShaderProgram {
public:
    // `shader` is the name of a file. If it contains an error, which is logged, the default shader is used.
    ShaderProgram(const std::string& shader, bool masked);

    // `view` is the size of the target in pixels.
    void Use(Vec2 view, const Material* material);

private:
    unsigned name_ = 0;
    int view_ = -1;
    struct Uniform {
        int location = -1;
        bool isNumber = false;
    };
    std::vector<Uniform> properties_;  // by the number of the material's property
};

}  // namespace engine
