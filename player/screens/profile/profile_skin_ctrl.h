#pragma once

#include "player/profile_entity.h"
#include "ui/kit/item_tile.h"

namespace braxel {

// The player's pieces and hand, and the progress of each.
class ProfileSkinCtrl : public engine::Component {
public:
    void RefreshContent(const ProfilePtr& profile);

private:
    engine::Ref<ItemTile> WhitePiece = Bind("WhitePiece");
    engine::Ref<ItemTile> BlackPiece = Bind("BlackPiece");
    engine::Ref<ItemTile> Hand = Bind("Hand");
};

}  // namespace braxel
