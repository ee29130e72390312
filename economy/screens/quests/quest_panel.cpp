#include "economy/screens/quests/quest_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/audio/handheld_mgr.h"
#include "player/device_flags.h"

namespace braxel {

REGISTER_COMPONENT(QuestPanel);

void QuestPanel::OnStart() {
    const auto opens = [](bool isSub) {
        return [isSub](auto onRefused) {
            HandheldMgr::VibrateHeavey();
            QuestRepository::Instance().OpenPackage(isSub, std::move(onRefused));
        };
    };
    m_PackageNormal->onOpen = opens(false);
    m_PackageSub->onOpen = opens(true);
    QuestRepository::Instance().OnQuestChange.Add(this, &QuestPanel::RefreshContent);
    TutorialManager::OnActionTriggered.Add(this, &QuestPanel::OnActionTriggered);
    RefreshContent();
    if (!TutorialManager::MatchesTutorialVersion() || DeviceFlags::QuestsTutorialPlayed) return;
    TutorialManager::Instance().PlayTutorial("Quests");
    DeviceFlags::QuestsTutorialPlayed.Set();
}

void QuestPanel::RefreshContent() {
    for (std::size_t i = 0; i < QuestItemList.size(); ++i) QuestItemList[i]->SetData(i);
    const QuestRepository& quests = QuestRepository::Instance();
    m_PackageNormal->SetData(quests.m_Package);
    m_PackageSub->SetData(quests.m_SubPackage);
}

void QuestPanel::ShakePackage() {
    for (const auto& package : {m_PackageNormal, m_PackageSub}) {
        engine::Tween::ShakePosition(package, 0.2f, {{50, 50, 0}, 50});
    }
}

void QuestPanel::OnActionTriggered(TutorialManager::ActionType action) {
    if (action == TutorialManager::ActionType::OpenFirstPackage) m_PackageNormal->OpenButton().Press();
    if (action == TutorialManager::ActionType::ClaimFirstQuest) QuestItemList[0]->CollectButton().Press();
}

}  // namespace braxel
