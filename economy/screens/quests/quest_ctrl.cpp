#include "economy/screens/quests/quest_ctrl.h"

#include <algorithm>

#include "engine/scene/component_types.h"
#include "lobby/lobby_panel.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(QuestCtrl);

void QuestCtrl::OnStart() {
    for (const auto& button : {BtnBg, BtnQuest, BtnReward}) button->onClick.Add(this, &QuestCtrl::OnClick);
    QuestRepository::Instance().OnQuestChange.Add(this, &QuestCtrl::RefreshContent);
    TutorialManager::OnActionTriggered.Add(this, [this](TutorialManager::ActionType action) {
        if (action == TutorialManager::ActionType::OpenQuests) BtnBg->Press();
    });
    RefreshContent();
}

void QuestCtrl::RefreshContent() {
    const auto& quests = QuestRepository::Instance().m_QuestList;
    const auto isOpen = [](const QuestPtr& quest) { return !quest->RewardGetted; };
    const auto isFinished = [&](const QuestPtr& quest) { return quest->Completed && isOpen(quest); };
    const bool hasReward = std::ranges::any_of(quests, isFinished);
    m_QuestRedDot->SetActive(std::ranges::any_of(quests, isOpen));
    BtnReward->GetObject().SetActive(hasReward);
    BtnQuest->GetObject().SetActive(!hasReward);
    for (std::size_t i = 0; i < StarCells.size(); ++i) StarCells[i]->SetData(i);
}

void QuestCtrl::OnClick() {
    if (LobbyPanel::Instance && LobbyPanel::Instance->m_PlayPage->playButtonPressed) return;
    PanelMgr::Instance().OpenPanel("QuestPanel");
}

}  // namespace braxel
