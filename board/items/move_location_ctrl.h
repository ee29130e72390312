#pragma once

#include "board/items/square_mark.h"

namespace braxel {

// Marks a square that the selected piece can reach, or could reach if the rules allowed it.
class MoveLocationCtrl : public SquareMark {
public:
    void Init(Coord square, Coord start, bool canMove);
    // Makes the mark appear after `level` short delays, and enlarges a piece that can be captured there.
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
