#pragma once

#include <string>

#include "engine/text/label.h"
#include "protocol/chat.pb.h"
#include "social/screens/trades/squad_trade_item_ctrl.h"
#include "social/squads/squad_trades.h"
#include "ui/kit/waiting_button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// A trade of another member: the player chooses one of the offered skins, and gives the requested one.
class SquadTradeDetialPanel : public engine::Component {
public:
    void SetData(std::int64_t uid, const protodata::TradeMessageData& trade);

    void OnCreate() override;

private:
    void OnSelectItem(SquadTradeItemCtrl& item);
    void OnTradeBtn();
    void OnTradeResultCallback(TradeResultType result);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_ItemName = Bind("m_ItemName");
    engine::Ref<SquadTradeItemCtrl> m_OfferItem = Bind("m_OfferItem");
    engine::Refs<SquadTradeItemCtrl> m_SelectItems = BindAll("m_SelectItems");
    engine::Refs<engine::Object> m_Hearts = BindAll("m_Hearts");
    engine::Ref<engine::Label> m_AddHeartText = Bind("m_AddHeartText");
    engine::Ref<engine::Object> buttons_ = Bind("Buttons");
    engine::Ref<engine::Button> m_CancelBtn = Bind("Buttons/m_CancelBtn");
    engine::Ref<engine::Button> m_TradeBtn = Bind("Buttons/m_ConfirmBtn");
    engine::Ref<WaitingButton> waiting_ = Bind("Buttons/m_ConfirmBtn");
    engine::Ref<engine::Object> m_CompleteIcon = Bind("m_CompleteIcon");
    std::int64_t m_TradeUID = 0;
    engine::Ref<SquadTradeItemCtrl> m_CurrentSelectItem;
};

// Shows that many hearts in a row of five.
void ShowHearts(const engine::Refs<engine::Object>& row, int count);
std::string HeartsText(int count);

}  // namespace braxel
