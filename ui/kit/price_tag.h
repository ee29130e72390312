#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// The text of a PriceButton or BuyButton: the price, "Free", or that the item was already bought.
class PriceTag : public engine::Component {
public:
    // `itemId` is the currency, such as coins. If `oldAmount` is higher, it is shown struck out beside the
    // price.
    void ShowPrice(int itemId, int amount, int oldAmount = 0);
    void ShowFree() { Show(freeText_); }
    void ShowBought();

private:
    void Show(engine::Ref<engine::Object> shown);

    engine::Ref<engine::Button> button_ = Bind(".");
    engine::Ref<engine::Object> price_ = Bind("CurrencyRoot");
    engine::Ref<engine::Image> icon_ = Bind("Icon");
    engine::Ref<engine::Label> amount_ = Bind("Amount");
    engine::Ref<engine::Object> oldPrice_ = BindOptional("OldPrice");
    engine::Ref<engine::Object> freeText_ = BindOptional("FreeText");
    engine::Ref<engine::Object> bought_ = BindOptional("Bought");
};

}  // namespace braxel
