#pragma once

#include "engine/render/material.h"
#include "engine/scene/component.h"

namespace braxel {

// Applies a material to the finished picture of its object's camera.
// No screen uses it yet.
class PostProcessing : public engine::Component {
public:
    void OnCreate() override;

private:
    std::shared_ptr<const engine::Material> mat = Value("mat", std::shared_ptr<const engine::Material>());
};

}  // namespace braxel
