#pragma once

#include "engine/render/graphic.h"

namespace engine {

// Takes the pointer in its whole rectangle without being seen.
class PointerArea : public Graphic {
public:
    static constexpr bool kNeedsRect = true;

    // For widgets that work on any object: gives it an area unless something there takes the pointer already.
    static void Ensure(Object& object);

protected:
    void Draw(Mesh&) override {}
};

}  // namespace engine
