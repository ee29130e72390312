#pragma once

#include "economy/market/luck_cat_service.h"
#include "engine/ui/button.h"
#include "ui/kit/clock_ctrl.h"
#include "ui/kit/waiting_button.h"

namespace braxel {

// One of the market's free banks. The player can open it, or see when it will be full again.
class MarketLuckCatCtrl : public engine::Component {
public:
    void OnStart() override;
    void OnShow() override;

private:
    void Refresh();
    engine::Routine Update();

    int m_LuckCatType = Value("m_LuckCatType", 0);
    engine::Ref<engine::Button> m_BuyBtn = Bind("m_BuyBtn");
    engine::Ref<WaitingButton> waiting_ = Bind("m_BuyBtn");
    engine::Ref<ClockCtrl> m_Clock = Bind("Taken/m_Clock");
    engine::Ref<engine::Object> taken_ = Bind("Taken");
};

}  // namespace braxel
