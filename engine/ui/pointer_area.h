#pragma once

#include "engine/render/graphic.h"

namespace engine {

// An invisible area that receives pointer input in its whole rectangle.
class PointerArea : public Graphic {
public:
    static constexpr bool kNeedsRect = true;

    // For widgets that work on any object: adds an area, unless the object already has a graphic that
    // receives pointer input.
    static void Ensure(Object& object);

protected:
    void Draw(Mesh&) override {}
};

}  // namespace engine
