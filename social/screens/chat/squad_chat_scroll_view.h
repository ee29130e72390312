#pragma once

#include <optional>
#include <vector>

#include "engine/ui/recycling_list.h"
#include "social/screens/chat/squad_chat_view_data.h"

namespace braxel {

// The rows of a chat, or the open trades. There is a cell template for each kind of row.
class SquadChatScrollView : public engine::Component, public engine::ListSource {
public:
    void SetDatas(std::vector<SquadChatViewData> rows);  // scrolls to the first ones
    void Append(std::vector<SquadChatViewData> rows);    // keeps the scroll position
    const std::vector<SquadChatViewData>& Rows() const { return m_ItemList; }

    void LetAppear(int first);  // animates the visible rows from this one on

    void JumpToLast();
    bool IsAtEnd() const { return isAtEnd_; }
    void OnLateUpdate() override;  // keeps the last message visible when the window shrinks
    void JumpTo(int index) { scroller->JumpToDataIndex(index); }
    engine::RecyclingList& Scroller() const { return *scroller; }

    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::Ref<engine::Object> GetCellView(engine::RecyclingList& list, int dataIndex,
                                            int cellIndex) override;

private:
    engine::Ref<engine::RecyclingList> scroller = Bind(".");
    engine::Ref<engine::Object> cells_ = Bind("Cells");
    engine::Ref<engine::Label> m_PreferrerSizeText = Bind("Cells/m_PreferrerSizeText");
    std::optional<SquadChatMeasure> measure_;
    std::vector<SquadChatViewData> m_ItemList;
    float viewHeight_ = 0;
    bool isAtEnd_ = false;
};

}  // namespace braxel
