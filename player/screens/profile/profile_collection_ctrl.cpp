#include "player/screens/profile/profile_collection_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"

namespace braxel {
namespace {

std::string Percent(float share) {
    return engine::Format("{0}%", static_cast<int>(share * 100));
}

}  // namespace

REGISTER_COMPONENT(ProfileCollectionCtrl);

void ProfileCollectionCtrl::OnCreate() {
    using Page = StuffPageCtrl::SelectPage;
    lines_[0].button->onClick.Add(this, [this] { OpenCollection(Page::Piece); });
    lines_[1].button->onClick.Add(this, [this] { OpenCollection(Page::Hand); });
    lines_[2].button->onClick.Add(this, [this] { OpenCollection(Page::Emotion); });
}

void ProfileCollectionCtrl::RefreshContent(const ProfilePtr& profile) {
    profile_ = profile;
    const protodata::ProfileData& data = profile->Data;
    m_TxtCollectionProgress->SetText(Percent(data.totalcollection()));
    Show(lines_[0], (data.unlockwhiteskinquantity() + data.unlockblackskinquantity()) / 2);
    Show(lines_[1], data.unlockhandskinquantity());
    Show(lines_[2], data.unlockemotequantity());
}

void ProfileCollectionCtrl::Show(Line& line, float share) {
    constexpr float kBar = 440, kBarWithoutArrow = 480;
    line.back->SetWidth(profile_->IsOwn() ? kBar : kBarWithoutArrow);
    line.arrow->SetActive(profile_->IsOwn());
    line.percent->SetText(Percent(share));
    line.bar->SetProgress(share);
}

void ProfileCollectionCtrl::OpenCollection(StuffPageCtrl::SelectPage page) {
    if (!profile_ || !profile_->IsOwn()) return;
    onLeave.Raise();
    StuffPageCtrl::Open(page);
}

}  // namespace braxel
