#include "economy/screens/collection/skin_grid.h"

#include "ui/panels/panel_anim_util.h"

namespace braxel {

void SkinGrid::ShowFromStart(std::vector<int> skins) {
    UpdateContents(std::move(skins));
    JumpTo(0, 0);
    std::vector<engine::Ref<engine::Object>> cards;
    for (const auto& cell : ActiveCells()) cards.push_back(&cell->GetObject());
    PanelAnimUtil::GridListAnim(cards, Columns());
}

}  // namespace braxel
