#include "economy/screens/market/market_tile.h"

#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/config/confige_mgr.h"
#include "framework/config/look_ups.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(MarketChip);
REGISTER_COMPONENT(MarketPackage);

void MarketTile::Show(const protodata::MarketItem& offer, std::function<void()> onTap) {
    if (offer.purchased()) {
        price_->ShowBought();
    } else if (offer.costvalue() == 0) {
        price_->ShowFree();
    } else {
        price_->ShowPrice(offer.costcid(), offer.costvalue());
    }
    buyBtn_->SetInteractable(!offer.purchased());
    buyBtn_->onClick.ReplaceAll(this, std::move(onTap));
}

void MarketChip::Show(const protodata::MarketItem& offer, std::function<void()> onTap) {
    static const engine::Color kToGet = engine::Color(246, 169, 18, 255) / 255.f;
    static const engine::Color kBought = engine::Color(62, 64, 70, 255) / 255.f;
    MarketTile::Show(offer, std::move(onTap));
    const bool isPiggy = GetChipType(offer.cid()) == ChipType::Piggy;
    m_PiggyIcon->SetActive(isPiggy);
    picture_->GetObject().SetActive(!isPiggy);
    if (!isPiggy) picture_->Show(offer.cid());
    amount_->SetText(isPiggy && !offer.purchased() ? "+?" : engine::Format("+{0}", offer.value()));
    amount_->SetColor(offer.purchased() ? kBought : kToGet);
}

void MarketPackage::Show(const protodata::MarketItem& offer, std::function<void()> onTap) {
    MarketTile::Show(offer, std::move(onTap));
    const PackageConfig* package = ConfigeMgr::Instance().m_PackageConfigs.Find(offer.cid());
    amount_->SetText(package ? package->name : "");
    if (package) packageImage->SetSprite(UILoad::GetDronePackageSprite(package->image));
    packageImage->GetObject().SetActive(!offer.purchased());
    emptyPackageGO->SetActive(offer.purchased());
}

}  // namespace braxel
