#pragma once

#include "player/profile_entity.h"
#include "ui/kit/item_tile.h"

namespace braxel {

// The pieces and the hand that a player uses, with how far each is collected.
class ProfileSkinCtrl : public engine::Component {
public:
    void RefreshContent(const ProfilePtr& profile);

private:
    engine::Ref<ItemTile> WhitePiece = Bind("WhitePiece");
    engine::Ref<ItemTile> BlackPiece = Bind("BlackPiece");
    engine::Ref<ItemTile> Hand = Bind("Hand");
};

}  // namespace braxel
