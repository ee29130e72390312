#include "social/screens/squads/top_squad_list_ctrl.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "onboarding/tutorial_manager.h"
#include "social/notices/notify_service.h"
#include "social/screens/squads/squad_ctrl.h"
#include "social/screens/squads/squad_get_reward_panel.h"
#include "social/screens/squads/squad_info_panel.h"
#include "social/screens/trades/squad_trade_deal_panel.h"
#include "social/squads/squad_dialogs.h"
#include "social/squads/squad_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(TopSquadSlotCtrl);
REGISTER_COMPONENT(TopSquadListCtrl);

void TopSquadSlotCtrl::SetSlotState(EnumTopItemState state, std::int64_t squadUID) {
    m_TopItemState = state;
    m_SquadUID = squadUID;
    for (std::size_t i = 0; i < m_StateList.size(); ++i) {
        m_StateList[i]->SetActive(i == static_cast<std::size_t>(state));
    }
}

void TopSquadListCtrl::OnCreate() {
    for (std::size_t i = 0; i < m_SlotList.size(); ++i) {
        m_SlotList[i]->m_SquadBtn->onClick.Add(this, [this, i] { OpenSquadAtIndex(static_cast<int>(i)); });
    }
    m_SquadNameParent->onClick.Add(this, [this] {
        PanelMgr::Instance().OpenPanel<SquadInfoPanel>("SquadInfoPanel")->SetSquad(m_CurrentUID);
    });
}

void TopSquadListCtrl::OnShow() {
    SquadRepository& squads = SquadRepository::Instance();
    const auto hear = [this](const SquadPtr& squad) { hasNews_ |= squad->uid() == m_CurrentUID; };
    UntilHidden(squads.Action_OnListSquadStatusChange.Add(this, hear));
    UntilHidden(squads.onSquadTradeComplete.Add(this, hear));
    UntilHidden(squads.Action_OnSquadRedAdd.Add(this, &TopSquadListCtrl::OnSquadRedAdd));
    UntilHidden(squads.onRefreshed.Add(this, &TopSquadListCtrl::OnRefreshed));
    UntilHidden(TutorialManager::OnActionTriggered.Add(this, [this](TutorialManager::ActionType action) {
        if (action == TutorialManager::ActionType::OpenSquadsTab) OpenSquadAtIndex(1);
    }));
    RefreshTopSlots();
    OpenSquad(m_CurrentUID);
}

void TopSquadListCtrl::OnLateUpdate() {
    if (const auto slot = std::exchange(chosen_, {})) OnSelectSlot(*slot);
    // New cards would cover a message that the player is writing.
    if (!hasNews_ || NotifyService::IsWriting()) return;
    hasNews_ = false;
    if (const SquadPtr squad = Braxel::SquadService().GetSquadData(m_CurrentUID)) ShowSquad(squad);
}

void TopSquadListCtrl::RefreshTopSlots() {
    const auto& squads = SquadRepository::Instance().list_squads;
    const auto& unread = SquadRepository::Instance().dict_squadRedPoint;
    for (std::size_t i = 0; i < m_SlotList.size(); ++i) {
        if (i < squads.size()) {
            m_SlotList[i]->SetSlotState(State::Normal, squads[i]->uid());
            m_SlotList[i]->SetRedPoint(unread.contains(squads[i]->uid()));
        } else {
            m_SlotList[i]->SetRedPoint(false);
            m_SlotList[i]->SetSlotState(i == squads.size() ? State::Unlock : State::Lock, 0);
        }
    }
}

void TopSquadListCtrl::OpenSquadAtIndex(int index) {
    const auto last = static_cast<int>(m_SlotList.size()) - 1;
    chosen_ = m_SlotList[static_cast<std::size_t>(std::clamp(index, 0, last))];
    chosen_->SetRedPoint(false);
}

void TopSquadListCtrl::OpenSquad(std::int64_t uid) {
    const auto slot = std::ranges::find_if(m_SlotList, [uid](const auto& candidate) {
        return candidate->State() != State::Lock && candidate->Uid() == uid;
    });
    OpenSquadAtIndex(slot == m_SlotList.end() ? 0 : static_cast<int>(slot - m_SlotList.begin()));
}

void TopSquadListCtrl::OnSelectSlot(TopSquadSlotCtrl& slot) {
    const SquadPtr squad = Braxel::SquadService().GetSquadData(slot.Uid());
    const bool hasName = squad && squad->uid() != SquadRepository::kGlobalChat;
    m_SquadNameParent->GetObject().SetActive(hasName);
    GetRect().SetHeight(hasName ? namedHeight_ : plainHeight_);
    pages_->SetOffsets({0, 0}, {0, hasName ? -namedHeight_ : -plainHeight_});
    if (slot.State() == State::Lock) return;
    m_CurrentUID = slot.Uid();
    for (const auto& other : m_SlotList) other->SetYellowPoint(other.Get() == &slot);
    if (slot.State() == State::Unlock) return SquadCtrl::Instance->OpenSquadEmptyPage();
    SquadCtrl::Instance->OpenSquadChatPage(slot.Uid());
    Braxel::SquadService().ClearSquadRedPoint(slot.Uid());
    if (squad) ShowSquad(squad);
}

void TopSquadListCtrl::ShowSquad(const SquadPtr& squad) {
    m_SquadNameText->SetText(squad->name());
    if (squad->squadstatus() != protodata::ALL_NORMAL) {
        TellLostSquad(squad);
    } else if (squad->cangetjoinsquadreward()) {  // the server only rewards members
        PanelMgr::Instance().OpenPanel<SquadGetRewardPanel>("SquadGetRewardPanel")->squadData = squad;
    }
    if (squad->has_tradenotify()) ShowTradeResult(squad);
}

void TopSquadListCtrl::TellLostSquad(const SquadPtr& squad) {
    PanelMgr::Instance()
        .OpenPanel<ISquadNotice>("SquadOKPanel")
        ->SetInfo(
            squad, [](const SquadPtr& lost) { Braxel::SquadService().LeaveLostSquad(lost); }, "");
}

void TopSquadListCtrl::ShowTradeResult(const SquadPtr& squad) {
    PanelMgr::Instance()
        .OpenPanel<SquadTradeDealPanel>("SquadTradeDealPanel")
        ->SetData(squad->uid(), squad->tradenotify());
}

void TopSquadListCtrl::OnRefreshed() {
    RefreshTopSlots();
    for (const auto& slot : m_SlotList)
        slot->SetYellowPoint(slot->State() != State::Lock && slot->Uid() == m_CurrentUID);
    if (m_CurrentUID == 0) return;
    hasNews_ = true;
    if (!Braxel::SquadService().GetSquadData(m_CurrentUID)) OpenSquadAtIndex(0);
}

void TopSquadListCtrl::OnSquadRedAdd(std::int64_t squadUID) {
    if (squadUID == SquadCtrl::Instance->m_SquadChatCtrl->GetCurrentActiveSquad())
        return Braxel::SquadService().ClearSquadRedPoint(squadUID);
    for (const auto& slot : m_SlotList) {
        if (slot->State() == State::Normal && slot->Uid() == squadUID) slot->SetRedPoint(true);
    }
}

}  // namespace braxel
