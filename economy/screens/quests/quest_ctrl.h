#pragma once

#include "economy/screens/quests/quest_slot.h"
#include "engine/ui/button.h"
#include "onboarding/tutorial_manager.h"

namespace braxel {

// The button for the quests on the lobby's first page, with a star for each quest.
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
