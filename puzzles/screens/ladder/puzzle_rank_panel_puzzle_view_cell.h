#pragma once

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "puzzles/screens/ladder/mini_puzzle_ctrl.h"

namespace braxel {

// A position on the ladder. Puzzles are numbered from 1 within their stage.
struct PuzzleRankPanelViewData {
    int Tier, Stage, Puzzle;
};

// One puzzle of a tier: its board and number, and for the first one of a stage also the stage's name.
class PuzzleRankPanelPuzzleViewCell : public engine::Component {
public:
    void SetData(const PuzzleRankPanelViewData& item);
    void Grow(float delay);

private:
    engine::Ref<engine::Image> m_NumIcon = Bind("m_NumIcon");
    engine::Ref<engine::Label> m_NumText = Bind("m_NumText");
    engine::Ref<MiniPuzzleCtrl> m_PuzzleBoard = Bind("m_PuzzleBoard");
    engine::Ref<engine::Label> m_StageText = Bind("m_StageText");
    engine::Ref<engine::Object> m_TopStageText = Bind("m_TopStageText");
    engine::Ref<engine::Object> picture_ = Bind("Picture");  // centred on the board
};

}  // namespace braxel
