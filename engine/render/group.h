#pragma once

#include "engine/scene/component.h"

namespace engine {

// One alpha for everything below it. It changes nothing about taking the pointer.
class Group : public Component {
public:
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);

private:
    float alpha_ = Value("alpha", 1.f);
};

}  // namespace engine
