#include "social/screens/chat/squad_chat_scroll_view.h"

#include "engine/scene/component_types.h"
#include "social/screens/chat/squad_chat_cell.h"

namespace braxel {

REGISTER_COMPONENT(SquadChatScrollView);

void SquadChatScrollView::SetDatas(std::vector<SquadChatViewData> rows) {
    if (!measure_) measure_.emplace(m_PreferrerSizeText);
    m_ItemList = std::move(rows);
    scroller->SetSource(this);
    scroller->ReloadData();
}

void SquadChatScrollView::Append(std::vector<SquadChatViewData> rows) {
    std::ranges::move(rows, std::back_inserter(m_ItemList));
    scroller->AppendData();
}

void SquadChatScrollView::LetAppear(int first) {
    for (int i = std::max(first, scroller->FirstVisibleIndex()); i <= scroller->LastVisibleIndex(); ++i) {
        if (const auto cell = scroller->CellAt(i)) cell->Get<SquadChatCell>()->Appear();
    }
}

void SquadChatScrollView::JumpToLast() {
    scroller->SetScrollPosition(scroller->ScrollSize());
    isAtEnd_ = true;  // also if the layout changes before the next update
}

void SquadChatScrollView::OnLateUpdate() {
    constexpr float kNearEnd = 1;
    if (std::exchange(viewHeight_, scroller->ViewportSize()) != scroller->ViewportSize() && isAtEnd_) {
        JumpToLast();
    }
    isAtEnd_ = scroller->ScrollPosition() >= scroller->ScrollSize() - kNearEnd;
}

int SquadChatScrollView::GetNumberOfCells(engine::RecyclingList&) {
    return static_cast<int>(m_ItemList.size());
}

float SquadChatScrollView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    return measure_->GetCellSize(m_ItemList[static_cast<std::size_t>(dataIndex)]);
}

engine::Ref<engine::Object> SquadChatScrollView::GetCellView(engine::RecyclingList&, int dataIndex, int) {
    const SquadChatViewData& row = m_ItemList[static_cast<std::size_t>(dataIndex)];
    SquadChatCell& cell = scroller->TakeCell(cells_->Find<SquadChatCell>(row.CellName()));
    cell.GetObject().SetActive(true);
    cell.SetData(row);
    return &cell.GetObject();
}

}  // namespace braxel
