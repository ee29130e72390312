#pragma once

#include "engine/scene/component.h"

namespace engine {

// One alpha for everything below it. It changes nothing about taking the pointer.
class Group : public Component {
public:
    float alpha = Value("alpha", 1.f);

    void CopyFrom(const Component& source) override;
};

}  // namespace engine
