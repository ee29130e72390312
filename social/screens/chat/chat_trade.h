#pragma once

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "protocol/chat.pb.h"
#include "social/screens/trades/squad_trade_item_ctrl.h"

namespace braxel {

// An open trade: the wanted skin, the offered ones, and the giver's hearts.
class ChatTrade : public engine::Component {
public:
    void Show(const protodata::TradeMessageData& trade);

    void OnShow() override;

private:
    void ShowTimeLeft();
    engine::Routine CountDown();

    std::int64_t expires_ = 0;
    engine::Ref<SquadTradeItemCtrl> m_RequestItem = Bind("m_RequestItem");
    engine::Refs<SquadTradeItemCtrl> m_OfferItemList = BindAll("m_OfferItemList");
    engine::Ref<engine::Label> m_OfferHeartText = Bind("m_OfferHeartText");
    engine::Ref<engine::Image> m_HeartIcon = Bind("m_HeartIcon");
    engine::Ref<engine::Label> m_TradeClock = BindOptional("m_TradeClock");
    engine::Color openColor_ = Value("openColor", engine::kWhite);
    engine::Color expiredColor_ = Value("expiredColor", engine::kWhite);
};

// A completed trade between two members.
class ChatTradeResult : public engine::Component {
public:
    void Show(const protodata::TradeMessageData& trade);

private:
    engine::Ref<engine::Label> m_LeftPlayerName = Bind("m_LeftPlayerName");  // the player who asked
    engine::Ref<engine::Label> m_RightPlayerName = Bind("m_RightPlayerName");
    engine::Ref<engine::Label> m_LeftHeartText = Bind("m_LeftHeartText");
    engine::Ref<engine::Label> m_RightHeartText = Bind("m_RightHeartText");
    engine::Ref<SquadTradeItemCtrl> m_RequestItem = Bind("m_RequestItem");
    engine::Ref<SquadTradeItemCtrl> m_OfferItem = Bind("m_OfferItem");
};

}  // namespace braxel
