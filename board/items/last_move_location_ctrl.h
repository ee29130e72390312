#pragma once

#include "board/items/square_mark.h"

namespace braxel {

// Highlights the start or target square of the last move. In lessons the colour shows whether the move was
// right.
class LastMoveLocationCtrl : public SquareMark {
public:
    enum class TestResult { None, Correct, Incorrect };

    void Init(bool isStart, Coord coord, TestResult result = TestResult::None);

    void OnInactive() override;

protected:
    void RefreshSprite() override;

private:
    std::string PictureName() const;

    engine::Ref<engine::SpriteRenderer> badge_ = Bind("Badge");
    bool m_IsStart = false;
    Coord m_Coord = Coord::InvalidCoord;
    TestResult m_Result = TestResult::None;
};

}  // namespace braxel
