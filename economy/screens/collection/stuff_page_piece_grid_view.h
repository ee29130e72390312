#pragma once

#include <vector>

#include "economy/screens/collection/stuff_page_skin_cell.h"
#include "engine/ui/recycling_list.h"
#include "ui/kit/fold_head.h"

namespace braxel {

// All piece sets, three per row, in two sections that fold: white and black.
class StuffPagePieceGridView : public engine::Component, public engine::ListSource {
public:
    void OnCreate() override;
    void OnShow() override;

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(rows_.size()); }
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::Ref<engine::Object> GetCellView(engine::RecyclingList& list, int dataIndex, int) override;

private:
    struct Section {
        int color;
        bool isOpen;
    };
    struct Row {
        Section* head = nullptr;  // null for rows of cards
        std::vector<int> skins;
    };
    void ShowPiece();
    std::vector<engine::Ref<engine::Object>> Cards() const;  // the visible ones

    engine::Ref<engine::RecyclingList> scroller = Bind(".");
    engine::Ref<FoldHead> whiteHead_ = Bind("WhiteHead");
    engine::Ref<FoldHead> blackHead_ = Bind("BlackHead");
    engine::Ref<engine::Object> cellViewPrefab = Bind("cellViewPrefab");
    Section white_, black_;
    std::vector<Row> rows_;
};

}  // namespace braxel
