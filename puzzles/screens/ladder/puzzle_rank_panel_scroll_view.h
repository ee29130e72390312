#pragma once

#include <vector>

#include "engine/ui/recycling_list.h"
#include "puzzles/screens/ladder/puzzle_rank_panel_puzzle_view_cell.h"

namespace braxel {

// The puzzles of a tier side by side, with a bar above each stage.
class PuzzleRankPanelScrollView : public engine::Component, public engine::ListSource {
public:
    void SetDatas(std::vector<PuzzleRankPanelViewData> puzzles);
    void ScrollTo(int index) { scroller->JumpToDataIndex(index); }
    void PlayEnter();

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(m_PuzzleList.size()); }
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::Ref<engine::Object> GetCellView(engine::RecyclingList& list, int dataIndex,
                                            int cellIndex) override;

private:
    struct Bar {
        engine::Ref<engine::Rect> rect;
        float start;
    };
    void AddBars();
    void MoveBars();

    engine::Ref<engine::RecyclingList> scroller = Bind("scroller");
    engine::Ref<PuzzleRankPanelPuzzleViewCell> cellViewPrefab = Bind("cellViewPrefab");
    engine::Ref<engine::Object> m_ProgressPrefab = Bind("m_ProgressPrefab");
    std::vector<PuzzleRankPanelViewData> m_PuzzleList;
    std::vector<Bar> m_ProgressBars;
};

}  // namespace braxel
