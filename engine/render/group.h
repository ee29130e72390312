#pragma once

#include "engine/scene/component.h"

namespace engine {

// Multiplies the alpha of everything below it. It doesn't affect pointer input.
class Group : public Component {
public:
    float alpha = Value("alpha", 1.f);

    void CopyFrom(const Component& source) override;
};

}  // namespace engine
