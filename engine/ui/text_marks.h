#pragma once

#include <vector>

#include "engine/render/graphic.h"

namespace engine {

// The caret and the selected parts of an input field's text.
class TextMarks : public Graphic {
public:
    TextMarks() { takesPointer = false; }

    void Show(std::vector<Area> selected, Area caret, bool caretVisible);

protected:
    void Draw(Mesh& mesh) override;

private:
    std::vector<Area> selected_;
    Area caret_;
    bool caretVisible_ = false;
};

}  // namespace engine
