#pragma once

#include "board/items/square_mark.h"

namespace braxel {

// A square that the selected piece reaches, or would if the rules allowed it.
class MoveLocationCtrl : public SquareMark {
public:
    void Init(Coord square, Coord start, bool canMove);
    // Grows when its ring's turn has come; a piece that can be captured there rises.
    void SetAnim(int level);

    void OnInactive() override;

    int MDistance() const { return m_MDistance; }  // from the selected piece

protected:
    void RefreshSprite() override;

private:
    engine::Routine Appear(int level);

    engine::Ref<engine::SpriteRenderer> m_CaptureTag = Bind("m_CaptureTag");
    int m_Index = 0, m_MDistance = 0;
    bool m_CanMove = true;
    engine::RoutineHandle m_Coroutine;
};

}  // namespace braxel
