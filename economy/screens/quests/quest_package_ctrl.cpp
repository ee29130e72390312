#include "economy/screens/quests/quest_package_ctrl.h"

#include "academy/tutorial/tutorial_manager.h"
#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/audio/handheld_mgr.h"
#include "framework/config/confige_mgr.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(QuestPackageCtrl);

void QuestPackageCtrl::OnCreate() {
    BtnOpen->onClick.Add(this, &QuestPackageCtrl::OnClickOpen);
}

void QuestPackageCtrl::SetData(const QuestRepository::StarPackage& package, bool isSub) {
    m_IsSubPkg = isSub;
    waiting_->SetWaiting(false);
    if (const PackageConfig* row = ConfigeMgr::Instance().m_PackageConfigs.Find(package.id)) {
        packageImage->SetSprite(UILoad::GetPackageSprite(row->image, false));
    }
    const bool isFull = package.stars >= package.needed;
    BtnOpen->GetObject().SetActive(isFull);
    progress_->SetActive(!isFull);
    glow_->SetActive(isFull);
    packageImage->GetTransform().SetLocalRotation({0, 0, isFull ? -5.f : 0.f});
    TxtProgress->SetText(
        engine::Format("{0}/{1} {2}", package.stars, package.needed, package.stars == 1 ? "star" : "stars"));
    for (std::size_t i = 0; i < m_StarIconList.size(); ++i) {
        m_StarIconList[i]->GetObject().SetActive(static_cast<int>(i) < package.needed);
        const char* star = static_cast<int>(i) < package.stars ? "icon_star" : "quest_star_bg";
        m_StarIconList[i]->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
            engine::Format("Sprites/UISprite/QuestCtrl/{0}", star)));
    }
}

void QuestPackageCtrl::OnClickOpen() {
    if (!BtnOpen->GetObject().IsActive()) return;  // a tutorial presses it whether or not it is full
    if (waiting_->IsWaiting() || PanelMgr::Instance().HasPanel("PackageRewardPanel")) return;
    if (m_IsSubPkg && TutorialManager::IsTutorialActive()) return;
    waiting_->SetWaiting(true);
    HandheldMgr::VibrateHeavey();
    QuestRepository::Instance().OpenPackage(m_IsSubPkg, [card = engine::Ref(this)] {
        if (card) card->waiting_->SetWaiting(false);
    });
}

}  // namespace braxel
