#pragma once

#include "engine/text/label.h"
#include "protocol/chat.pb.h"
#include "social/screens/trades/squad_trade_item_ctrl.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Shows the result of the player's own trade.
class SquadTradeDealPanel : public engine::Component {
public:
    void SetData(std::int64_t squadUID, const protodata::TradeMessageData& trade);

    void OnCreate() override;
    void OnStart() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_ItemName = Bind("m_ItemName");
    engine::Ref<SquadTradeItemCtrl> m_OfferItem = Bind("m_OfferItem");
    engine::Ref<engine::Object> gained_ = Bind("m_OfferItem/m_CountBg");
    engine::Refs<SquadTradeItemCtrl> m_SelectItems = BindAll("m_SelectItems");
    engine::Refs<engine::Object> m_Hearts = BindAll("m_Hearts");
    engine::Ref<engine::Label> m_AddHeartText = Bind("m_AddHeartText");
    std::int64_t m_SquadID = 0;
};

}  // namespace braxel
