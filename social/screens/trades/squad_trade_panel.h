#pragma once

#include <vector>

#include "social/screens/chat/chat_trade.h"
#include "social/screens/chat/squad_chat_scroll_view.h"
#include "ui/kit/clock_ctrl.h"
#include "ui/panels/pop_up_card.h"
#include "ui/panels/question.h"

namespace braxel {

// The trades of a squad: the player's own, or a button to create one, and those of the other members.
class SquadTradePanel : public engine::Component {
public:
    void SetSquad(std::int64_t squadUid, std::vector<protodata::TradeMessageData> trades);

    void OnCreate() override;

private:
    void Forget(std::int64_t trade);
    void ShowRequestBtn() { ShowAtTop(*request_); }
    void ShowSelfTrade(const protodata::TradeMessageData& trade);
    void ShowUnavailableRequest(std::int64_t until);
    void ShowAtTop(const engine::Object& shown);
    void ShowTradeList(const std::vector<protodata::TradeMessageData>& trades);
    void OnCancelTradeBtn();
    void Cancel();

    engine::Ref<engine::Object> request_ = Bind("request");  // around the button
    engine::Ref<engine::Button> m_RequestBtn = Bind("m_RequestBtn");
    engine::Ref<ChatTrade> m_SelfTradeParent = Bind("m_SelfTradeParent");
    engine::Ref<ClockCtrl> m_ClockPlayer = Bind("m_ClockPlayer");
    engine::Ref<engine::Button> m_CancelTradeBtn = Bind("m_CancelTradeBtn");
    engine::Ref<engine::Rect> m_UnavailableRequestBack = Bind("m_UnavailableRequestBack");
    engine::Ref<ClockCtrl> m_UnavailableClock = Bind("m_UnavailableClock");
    engine::Ref<SquadChatScrollView> m_OffersParent = Bind("m_OffersParent");
    engine::Ref<engine::Object> nothing_ = Bind("Nothing");  // visible if there are no other trades
    std::vector<protodata::TradeMessageData> trades_;
    std::int64_t m_SquadID = 0;
    std::int64_t ownTrade_ = 0;
    engine::Ref<Question> question_;  // asks whether to withdraw the trade
};

}  // namespace braxel
