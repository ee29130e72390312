#include "economy/screens/market/market_luck_cat_ctrl.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"

namespace braxel {

REGISTER_COMPONENT(MarketLuckCatCtrl);

void MarketLuckCatCtrl::OnStart() {
    m_BuyBtn->onClick.Add(this, [this] {
        if (waiting_->IsWaiting()) return;
        Braxel::LuckCatService().OpenLuckCat(static_cast<LuckCatType>(m_LuckCatType), waiting_->Wait());
    });
}

void MarketLuckCatCtrl::OnShow() {
    StartRoutine(Update());
}

engine::Routine MarketLuckCatCtrl::Update() {
    for (;;) {
        Refresh();
        co_await engine::Seconds{1};
    }
}

void MarketLuckCatCtrl::Refresh() {
    const auto type = static_cast<LuckCatType>(m_LuckCatType);
    const bool isFull = Braxel::LuckCatService().IsCanGet(type);
    m_BuyBtn->GetObject().SetActive(isFull);
    taken_->SetActive(!isFull);
    if (isFull) return;
    m_Clock->SetRemainTime(std::max(Braxel::LuckCatService().GetRefreshTime(type), 0));
    m_Clock->ManualUpdateRotate();
}

}  // namespace braxel
