#include "economy/screens/packages/package_item_ui.h"

#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/audio/handheld_mgr.h"
#include "framework/time_mgr.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(PackageItemUI);

void PackageItemUI::OnCreate() {
    interactionButton->onClick.Add(this, &PackageItemUI::OnInteractionButtonClick);
}

void PackageItemUI::Set(const protodata::PackageData& package, PackageItemState state) {
    using enum PackageItemState;
    uid_ = package.uid();
    _packageItemState = state;
    const char* look = state == ReadyForDelivery ? "Tired" : state == Delivering ? "Working" : "";
    const char* row = isSubItem ? "Sub" : "Normal";
    packageImage->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        engine::Format("Sprites/UISprite/PackagesPanel/{0}{1}{2}", look, row, *look ? "" : "Package")));
    packageImage->SetMaterial(state == Empty ? UILoad::GetUIGreyMaterial() : nullptr);

    text_->GetObject().SetActive(state == Empty || state == QueuedForDelivery);
    text_->SetText(state == Empty ? "Empty" : "Next");
    interactionButton->GetObject().SetActive(state == ReadyForDelivery || state == Delivered);
    interactionButtonTMP->SetText(state == Delivered ? "Open" : "Deliver");
    clockCtrl->GetObject().SetActive(state == Delivering);
    if (state != Delivering) return;
    clockCtrl->SetRemainTime(TimeMgr::Instance().GetOffestSeconds(package.opentime()));
    clockCtrl->ManualUpdateRotate();
}

// Delivered packages have no contents yet.
void PackageItemUI::OnInteractionButtonClick() {
    HandheldMgr::VibrateHeavey();
    if (_packageItemState == PackageItemState::ReadyForDelivery)
        PackageRepository::Instance().DeliverPackage(uid_);
}

}  // namespace braxel
