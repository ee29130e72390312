#include "social/screens/trades/squad_trade_panel.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "framework/time_mgr.h"
#include "player/player_repository.h"
#include "social/squads/squad_service.h"
#include "ui/kit/waiting_button.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using namespace protodata;

REGISTER_COMPONENT(SquadTradePanel);

void SquadTradePanel::OnCreate() {
    m_RequestBtn->onClick.Add(this, [] { PanelMgr::Instance().OpenPanel("SquadRequestSkinPanel"); });
    m_CancelTradeBtn->onClick.Add(this, &SquadTradePanel::OnCancelTradeBtn);
    // A trade ends when it is fulfilled, or when its chat message or the trade itself is deleted. The client
    // may only know one of them.
    SquadRepository& squads = SquadRepository::Instance();
    squads.Action_OnRefreshSquadTradeNotify.Add(this, [this](std::int64_t, const TradeMessageData& trade) {
        if (trade.tradefinish()) Forget(trade.uid());
    });
    squads.Action_SquadmessageDelete.Add(
        this, [this](std::int64_t, const SquadMessagePtr& message) { Forget(message->uid()); });
    squads.Action_OnDelectSquadTradeNotify.Add(this,
                                               [this](std::int64_t, std::int64_t trade) { Forget(trade); });
    squads.onRefreshed.Add(this, [this] {
        const auto show = engine::Weak(
            this, [this](std::vector<TradeMessageData> trades) { SetSquad(m_SquadID, std::move(trades)); });
        Braxel::SquadService().GetSquadAllTradeMessage(m_SquadID, show, [] {});
    });
}

void SquadTradePanel::Forget(std::int64_t trade) {
    if (std::erase_if(trades_, [=](const auto& known) { return known.uid() == trade; }) > 0)
        SetSquad(m_SquadID, trades_);
}

void SquadTradePanel::SetSquad(std::int64_t squadUid, std::vector<TradeMessageData> trades) {
    m_SquadID = squadUid;
    trades_ = trades;
    const std::int64_t player = PlayerRepository::Instance().Get()->UID;
    const auto own = std::ranges::find_if(
        trades, [=](const TradeMessageData& trade) { return trade.traderid() == player; });
    const SquadPtr squad = Braxel::SquadService().GetSquadData(squadUid);
    const std::int64_t pause = squad ? squad->tradecdtime() : 0;
    const std::int64_t before = std::exchange(ownTrade_, own != trades.end() ? own->uid() : 0);
    if (question_ && ownTrade_ != before) question_->GetObject().GetInParents<PopUpCard>()->Close();
    if (ownTrade_ != 0) {
        ShowSelfTrade(*own);
    } else if (pause > TimeMgr::Instance().TimeStamp()) {
        ShowUnavailableRequest(pause);
    } else {
        ShowRequestBtn();
    }
    std::erase_if(trades, [=](const TradeMessageData& trade) { return trade.traderid() == player; });
    ShowTradeList(trades);
}

void SquadTradePanel::ShowSelfTrade(const TradeMessageData& trade) {
    ShowAtTop(m_SelfTradeParent->GetObject());
    m_SelfTradeParent->Show(trade);
    m_ClockPlayer->SetClockTime(std::max(TimeMgr::Instance().GetOffestSeconds(trade.expirestime()), 0), {});
}

void SquadTradePanel::ShowUnavailableRequest(std::int64_t until) {
    ShowAtTop(m_UnavailableRequestBack->GetObject());
    m_UnavailableClock->SetClockTime(TimeMgr::Instance().GetOffestSeconds(until),
                                     engine::Weak(this, [this] { ShowRequestBtn(); }));
}

void SquadTradePanel::ShowAtTop(const engine::Object& shown) {
    for (engine::Object* part :
         {&*request_, &m_SelfTradeParent->GetObject(), &m_UnavailableRequestBack->GetObject()})
        part->SetActive(part == &shown);
}

void SquadTradePanel::ShowTradeList(const std::vector<TradeMessageData>& trades) {
    std::vector<SquadChatViewData> rows;
    for (const TradeMessageData& trade : trades) {
        const auto message = std::make_shared<SquadMessageData>();
        message->set_uid(trade.uid());
        message->set_messagetype(TRADE_MESSAGE);
        *message->mutable_trademessage() = trade;
        rows.push_back(*SquadChatViewData::Of(message));
    }
    nothing_->SetActive(rows.empty());
    m_OffersParent->SetDatas(std::move(rows));
}

void SquadTradePanel::OnCancelTradeBtn() {
    question_ = &Question::Open();
    question_->Ask("Cancel your Trade Request?", "", "Cancel Request",
                   engine::Weak(this, [this] { Cancel(); }), "Keep It");
}

void SquadTradePanel::Cancel() {
    Braxel::SquadService().CancelSquadTrade(
        m_SquadID, ownTrade_,
        [self = engine::Ref(this), trade = ownTrade_,
         stopWaiting = m_CancelTradeBtn->GetObject().Get<WaitingButton>()->Wait()](bool isOver) {
            stopWaiting();
            if (!self || !isOver) return;
            std::erase_if(self->trades_, [=](const auto& known) { return known.uid() == trade; });
            self->SetSquad(self->m_SquadID, self->trades_);
        });
}

}  // namespace braxel
