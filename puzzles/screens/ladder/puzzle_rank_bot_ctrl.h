#pragma once

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "puzzles/screens/ladder/puzzle_rank_panel_scroll_view.h"

namespace braxel {

// The boss of one tier. A tap shows its row of puzzles and closes that of any other boss.
class PuzzleRankBotCtrl : public engine::Component {
public:
    void SetLevel(int tier);  // the player's own tier opens automatically
    void OnClick();
    void OnPuzzleOpen(int tier);

    int Tier() const { return m_Tier; }

private:
    void OnCollapse();
    void OnRevertCollapse();
    void OnInitPuzzles();
    void ShowHead();
    void ShowStage();
    void Resize(float height);

    engine::Ref<engine::Label> m_BossName = Bind("m_BossName");
    engine::Ref<engine::Image> m_HeadIcon = Bind("m_HeadIcon");
    engine::Ref<engine::Label> m_CurrentStage = Bind("m_CurrentStage");
    engine::Ref<engine::Image> m_ArrowIcon = Bind("m_ArrowIcon");
    engine::Ref<engine::Object> m_LockIcon = Bind("m_LockIcon");
    engine::Ref<engine::Object> m_DeadIcon = Bind("m_DeadIcon");
    engine::Ref<engine::Object> m_Puzzles = Bind("m_Puzzles");
    engine::Ref<engine::Object> m_TopStage = Bind("m_TopStage");
    engine::Ref<engine::Label> topStagePuzzle_ = Bind("TopStagePuzzle");
    engine::Ref<PuzzleRankPanelScrollView> m_PuzzleScrollView = Bind("m_PuzzleScrollView");
    int m_Tier = 0;
    bool m_Collapse = false;  // true if expanded, despite its name
    bool m_Init = false;
    int m_CurrentIndex = -1;  // the index of the player's puzzle in the row
};

}  // namespace braxel
