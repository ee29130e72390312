#pragma once

#include <vector>

#include "engine/ui/scroller.h"
#include "social/screens/trades/heart_roller.h"
#include "social/screens/trades/squad_trade_item_ctrl.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Summarises a trade before it is sent. Two connected rollers divide five hearts between both sides.
class SquadTradeSummaryPanel : public engine::Component {
public:
    void SetData(int requestSkin, const std::vector<int>& offerList);

    void OnCreate() override;

private:
    void Link(SquadHeartRollerScrollView& turned, SquadHeartRollerScrollView& other);
    void OnRequestBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_ItemName = Bind("m_ItemName");
    engine::Ref<engine::Label> rule_ = Bind("Rule");
    engine::Ref<SquadTradeItemCtrl> m_RequestPiece = Bind("m_RequestPiece");
    engine::Refs<SquadTradeItemCtrl> m_OfferPieceList = BindAll("m_OfferPieceList");
    engine::Ref<SquadHeartRollerScrollView> m_LeftHeartRoller = Bind("m_LeftHeartRoller");    // the player's
    engine::Ref<SquadHeartRollerScrollView> m_RightHeartRoller = Bind("m_RightHeartRoller");  // for the giver
    engine::Ref<engine::Button> m_CancelBtn = Bind("Buttons/m_CancelBtn");
    engine::Ref<engine::Button> m_RequestBtn = Bind("Buttons/m_ConfirmBtn");
    int m_RequestSkinId = 0;
    std::vector<int> m_OfferSkinList;
    std::size_t chosen_ = 0;
};

}  // namespace braxel
