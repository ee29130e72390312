#include "puzzles/screens/ladder/puzzle_rank_panel_scroll_view.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "puzzles/puzzle_game_service.h"
#include "ui/kit/round_progress_ctrl.h"

namespace braxel {
namespace {

constexpr float kCell = 284, kBeforeStage = 46;

}  // namespace

void PuzzleRankPanelScrollView::SetDatas(std::vector<PuzzleRankPanelViewData> puzzles) {
    m_PuzzleList = std::move(puzzles);
    scroller->SetSource(this);
    scroller->ReloadData();
    AddBars();
    scroller->onScrolled.Add(this, [this](engine::RecyclingList&, engine::Vec2, float) { MoveBars(); });
    MoveBars();
}

void PuzzleRankPanelScrollView::AddBars() {
    const PuzzleGameService& ladder = Braxel::PuzzleGameService();
    float start = 0;
    for (const PuzzleRankPanelViewData& first : m_PuzzleList) {
        if (first.Puzzle != 1) continue;
        const float length = kCell * static_cast<float>(ladder.GetPuzzleMax(first.Tier, first.Stage));
        engine::Object& bar = m_ProgressPrefab->Copy(&scroller->GetObject());
        bar.SetActive(true);
        bar.GetRect().SetWidth(length - 5);
        const auto level = bar.Find<RoundProgressCtrl>("ProgressBar");
        level->SetMax(length - 5);
        level->SetProgress(ladder.GetStageProgress(first.Tier, first.Stage));
        m_ProgressBars.push_back({&bar.GetRect(), start + kBeforeStage + 1});
        start += kBeforeStage + length;
    }
}

// The bars are on top of the cells, which the list creates and recycles.
void PuzzleRankPanelScrollView::MoveBars() {
    for (const Bar& bar : m_ProgressBars) {
        bar.rect->SetAnchoredPosition(
            {bar.start - scroller->ScrollPosition(), bar.rect->AnchoredPosition().y});
    }
}

void PuzzleRankPanelScrollView::PlayEnter() {
    const int first = std::max(scroller->FirstVisibleIndex(), 0);
    for (int index = first; index <= scroller->LastVisibleIndex(); ++index) {
        if (const auto cell = scroller->CellAt(index)) {
            cell->Get<PuzzleRankPanelPuzzleViewCell>()->Grow(0.05f * static_cast<float>(index - first));
        }
    }
}

float PuzzleRankPanelScrollView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    return m_PuzzleList[static_cast<std::size_t>(dataIndex)].Puzzle == 1 ? kCell + kBeforeStage : kCell;
}

engine::Ref<engine::Object> PuzzleRankPanelScrollView::GetCellView(engine::RecyclingList& list, int dataIndex,
                                                                   int) {
    PuzzleRankPanelPuzzleViewCell& cell = list.TakeCell(cellViewPrefab);
    cell.GetObject().SetActive(true);
    cell.SetData(m_PuzzleList[static_cast<std::size_t>(dataIndex)]);
    return &cell.GetObject();
}

REGISTER_COMPONENT(PuzzleRankPanelScrollView);

}  // namespace braxel
