#include "economy/screens/collection/stuff_page_hand_grid_view.h"

#include "economy/screens/collection/stuff_page_skin_cell.h"
#include "economy/skins/skin_repository.h"
#include "economy/skins/skin_service.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "player/player_skin_repository.h"

namespace braxel {

REGISTER_COMPONENT(StuffPageHandGridView);

void StuffPageHandGridView::OnShow() {
    SkinGrid::OnShow();
    std::vector<int> hands;
    for (const HandsSkin& row : Braxel::SkinService().GetHandsSkinSet()) hands.push_back(row.skin_id);
    ShowFromStart(std::move(hands));
    for (const auto& cell : ActiveCells()) static_cast<StuffPageSkinCell&>(*cell).Wave();

    UntilHidden(SkinRepository::Instance().OnSkinStatusChanged.Add(this, [this] { Refresh(); }));
    UntilHidden(PlayerSkinRepository::Instance().OnSkinSelected.Add(this, [this] { Refresh(); }));
}

}  // namespace braxel
