#pragma once

#include "economy/screens/collection/stuff_page_emotes_grid_view.h"
#include "economy/screens/collection/stuff_page_skin_cell.h"
#include "ui/kit/tool_a.h"

namespace braxel {

// A cell of a ToolA for skins of all kinds. It has one part for each kind, and shows the matching one.
// No screen uses it yet.
class ItemLoopScroll : public ItemBase {
public:
    void Init() override;
    void ChangeIndexID(int newIndex) override;  // hides the cell if there is no such item
    void RefreshImgs() override;

private:
    engine::Ref<StuffPageSkinCell> trsPiece, trsHand;
    engine::Ref<StuffPageEmoteCell> trsEmote;
};

}  // namespace braxel
