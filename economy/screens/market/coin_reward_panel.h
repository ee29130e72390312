#pragma once

#include "economy/market/market_service.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/panels/fading_panel.h"

namespace braxel {

// Shows an opened bank: the animal grows, coins fly out of it, and the amount counts up.
class CoinRewardPanel : public engine::Component, public ICoinReward {
public:
    void SetCoins(int coins) override;

    void OnCreate() override;

private:
    void SendCoins();
    void ShowAmount(int coins);

    engine::Ref<FadingPanel> fading_ = Bind(".");
    engine::Ref<engine::Object> animal_ = Bind("Animal");
    engine::Refs<engine::Object> coins_ = BindAll("Coins");
    engine::Ref<engine::Object> amountBack_ = Bind("CounterBack");
    engine::Ref<engine::Label> goldText_ = Bind("GoldText");
    engine::Ref<engine::Button> m_GetBtn = Bind("m_GetBtn");
};

}  // namespace braxel
