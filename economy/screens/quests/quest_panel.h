#pragma once

#include "economy/screens/quests/quest_item_ctrl.h"
#include "economy/screens/quests/quest_package_ctrl.h"
#include "onboarding/tutorial_manager.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The day's quests, and the packages that their stars open.
class QuestPanel : public engine::Component {
public:
    void OnClose(std::function<void()> onEnd) { card_->Close(std::move(onEnd)); }
    void ShakePackage();

    void OnStart() override;

private:
    void RefreshContent();
    void OnActionTriggered(TutorialManager::ActionType action);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Refs<QuestItemCtrl> QuestItemList = BindAll("m_Back/Rows/List");
    engine::Ref<QuestPackageCtrl> m_PackageNormal = Bind("m_Back/m_PackageNormal");
    engine::Ref<QuestPackageCtrl> m_PackageSub = Bind("m_Back/m_PackageSub");
};

}  // namespace braxel
