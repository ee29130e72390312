#pragma once

#include "board/items/square_mark.h"

namespace braxel {

// A square that a lesson highlights, in one of four styles.
class AcademySquareCtrl : public SquareMark {
public:
    // `pos` is a square such as "e4", `squad` "squad1" to "squad4".
    void Init(const std::string& pos, const std::string& squad);

private:
    engine::Routine Appear();
};

}  // namespace braxel
