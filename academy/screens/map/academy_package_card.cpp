#include "academy/screens/map/academy_package_card.h"

#include <algorithm>

#include "academy/map/academy_repository.h"
#include "academy/map/academy_service.h"
#include "academy/tutorial/tutorial_manager.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

void AcademyPackageCard::OnStart() {
    BtnOpen->onClick.Add(this, &AcademyPackageCard::OnClickOpen);
}

void AcademyPackageCard::RefreshContent() {
    const AcademyPtr& state = AcademyRepository::Instance().AcademyEntity;
    if (!state) return;
    const int needed = static_cast<int>(stars_.size());
    const int count = std::max(0, isSub_ ? state->MapSubPackageStar : state->MapPackageStar);
    const bool isFull = count >= needed;
    const int id = isSub_ ? state->MapSubPackageId : state->MapPackageId;
    if (const PackageConfig* package = ConfigeMgr::Instance().m_PackageConfigs.Find(id)) {
        package_->SetSprite(UILoad::GetPackageSprite(package->image, false));
    }
    for (int i = 0; i < needed; ++i) stars_[static_cast<std::size_t>(i)]->Find("Star")->SetActive(i < count);
    light_->SetActive(isFull);
    BtnOpen->GetObject().SetActive(isFull);
    BtnOpen->SetInteractable(true);
    progress_->GetObject().Parent()->SetActive(!isFull);
    progress_->SetText(fmt::format("{0}/{1} {2}", count, needed, count == 1 ? "star" : "stars"));
}

void AcademyPackageCard::OnClickOpen() {
    if (PanelMgr::Instance().HasPanel("PackageRewardPanel")) return;
    if (isSub_ && TutorialManager::IsTutorialActive()) return;
    BtnOpen->SetInteractable(false);
    Braxel::AcademyService().OpenPackage(isSub_);
}

REGISTER_COMPONENT(AcademyPackageCard);

}  // namespace braxel
