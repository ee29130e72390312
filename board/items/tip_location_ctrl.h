#pragma once

#include "board/items/square_mark.h"

namespace braxel {

// A square of a hint, in the colours of the candidates that use it.
class TipLocationCtrl : public SquareMark {
public:
    void Init(int index, Coord coord);

protected:
    void RefreshSprite() override;

private:
    int m_Index = 1;  // as IBoard::CreateStartIdeaTip counts
};

}  // namespace braxel
