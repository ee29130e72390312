#include "ui/kit/price_tag.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/number_text.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(PriceTag);

void PriceTag::ShowPrice(int itemId, int amount, int oldAmount) {
    icon_->SetSprite(UILoad::GetItemTypeIcon(itemId));
    amount_->SetText(ToItemNumString(amount));
    if (oldPrice_) {
        oldPrice_->SetActive(oldAmount > amount);
        oldPrice_->Find<engine::Label>("Text")->SetText(ToItemNumString(oldAmount));
    }
    Show(price_);
}

void PriceTag::ShowBought() {
    Show(bought_);
    button_->SetInteractable(false);
}

void PriceTag::Show(engine::Ref<engine::Object> shown) {
    for (const auto& part : {price_, freeText_, bought_}) {
        if (part) part->SetActive(part == shown);
    }
    button_->SetInteractable(true);
}

}  // namespace braxel
