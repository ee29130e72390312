#pragma once

#include <cstdint>

#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "social/squads/squad_repository.h"

namespace braxel {

// A slot of the bar: a squad, the button to find another one, or a locked slot.
class TopSquadSlotCtrl : public engine::Component {
public:
    enum class EnumTopItemState { Unlock, Lock, Normal };

    void SetSlotState(EnumTopItemState state, std::int64_t squadUID);
    EnumTopItemState State() const { return m_TopItemState; }
    std::int64_t Uid() const { return m_SquadUID; }

    void SetYellowPoint(bool show) { m_YellowPointIcon->SetActive(show); }
    bool IsChosen() const { return m_YellowPointIcon->IsActive(); }
    void SetRedPoint(bool show) { m_RedPointIcon->SetActive(show); }

    engine::Ref<engine::Button> m_SquadBtn = Bind(".");

private:
    engine::Refs<engine::Object> m_StateList = BindAll("m_StateList");  // in the order of the states
    engine::Ref<engine::Object> m_YellowPointIcon = Bind("m_YellowPointIcon");
    engine::Ref<engine::Object> m_RedPointIcon = Bind("m_RedPointIcon");
    EnumTopItemState m_TopItemState = EnumTopItemState::Lock;
    std::int64_t m_SquadUID = 0;
};

// The bar with the player's squads. Selecting a squad also shows its pending notifications.
class TopSquadListCtrl : public engine::Component {
public:
    void RefreshTopSlots();
    // Both take effect at the end of the frame, and the last call wins.
    void OpenSquadAtIndex(int index);  // an index past the end opens the last slot
    void OpenSquad(std::int64_t uid);  // 0 opens the free slot; an unknown squad the first one

    void OnCreate() override;
    void OnShow() override;  // also shows changes that happened during a game
    void OnLateUpdate() override;

private:
    using State = TopSquadSlotCtrl::EnumTopItemState;

    void OnRefreshed();
    void OnSelectSlot(TopSquadSlotCtrl& slot);
    void ShowSquad(const SquadPtr& squad);
    void OnSquadRedAdd(std::int64_t squadUID);
    static void TellLostSquad(const SquadPtr& squad);
    static void ShowTradeResult(const SquadPtr& squad);

    engine::Refs<TopSquadSlotCtrl> m_SlotList = BindAll("m_SlotList");
    engine::Ref<engine::Button> m_SquadNameParent = Bind("m_SquadNameParent");
    engine::Ref<engine::Label> m_SquadNameText = Bind("m_SquadNameParent/m_SquadNameText");
    engine::Ref<engine::Rect> pages_ = Bind("pages");  // the pages below the bar
    float namedHeight_ = Value("namedHeight", 232.f);
    float plainHeight_ = Value("plainHeight", 172.f);
    engine::Ref<TopSquadSlotCtrl> chosen_;  // the slot to open at the end of the frame
    bool hasNews_ = false;                  // whether the selected squad has news
    std::int64_t m_CurrentUID = 0;
};

}  // namespace braxel
