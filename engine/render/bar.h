#pragma once

#include "engine/render/image.h"

namespace engine {

// A level between 0 and 1 that clamps what it is given. Its image shows that share of the bar's width.
class Bar : public Component {
public:
    float Level() const { return level_; }
    void SetLevel(float level);

    void OnCreate() override { SetLevel(level_); }
    void CopyFrom(const Component& source) override { level_ = static_cast<const Bar&>(source).level_; }

private:
    Ref<Image> fill_ = Bind("Fill");
    float level_ = Value("level", 0.f);
};

}  // namespace engine
