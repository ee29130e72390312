#pragma once

#include "academy/tutorial/tutorial_manager.h"
#include "economy/screens/quests/quest_slot.h"
#include "engine/ui/button.h"

namespace braxel {

// The quests on the lobby's first page: a star for each, and the way to their card.
class QuestCtrl : public engine::Component {
public:
    void OnStart() override;

private:
    void RefreshContent();
    void OnClick();

    engine::Ref<engine::Button> BtnBg = Bind(".");
    engine::Ref<engine::Button> BtnQuest = Bind("BtnQuest");
    engine::Ref<engine::Button> BtnReward = Bind("BtnReward");
    engine::Refs<QuestSlot> StarCells = BindAll("Cells");
    engine::Ref<engine::Object> m_QuestRedDot = Bind("m_QuestRedDot");
};

}  // namespace braxel
