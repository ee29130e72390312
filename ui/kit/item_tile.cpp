#include "ui/kit/item_tile.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(ItemTile);

void ItemTile::Show(Sprite picture, const std::string& name, State state) {
    picture_->SetSprite(std::move(picture));
    name_->SetText(name);
    SetState(state);
}

void ItemTile::SetState(State state) {
    back_->SetSprite(state == State::InUse ? usedBack_ : plainBack_);
    inUse_->SetActive(state == State::InUse);
    lock_->SetActive(state == State::Locked);
    ready_->SetActive(state == State::Ready);
    phases_->GetObject().SetActive(state != State::Ready);
    dot_->SetActive(state == State::Ready);
}

}  // namespace braxel
