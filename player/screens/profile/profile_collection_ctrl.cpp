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

void ProfileCollectionCtrl::RefreshContent(const ProfilePtr& profile) {
    using Page = StuffPageCtrl::SelectPage;
    const protodata::ProfileData& data = profile->Data;
    m_TxtCollectionProgress->SetText(Percent(data.totalcollection()));
    const float pieces = (data.unlockwhiteskinquantity() + data.unlockblackskinquantity()) / 2;
    Show(lines_[0], pieces, profile->IsOwn(), Page::Piece);
    Show(lines_[1], data.unlockhandskinquantity(), profile->IsOwn(), Page::Hand);
    Show(lines_[2], data.unlockemotequantity(), profile->IsOwn(), Page::Emotion);
}

void ProfileCollectionCtrl::Show(Line& line, float share, bool isOwn, StuffPageCtrl::SelectPage page) {
    constexpr float kBar = 440, kBarWithoutArrow = 480;
    line.back->SetWidth(isOwn ? kBar : kBarWithoutArrow);
    line.arrow->SetActive(isOwn);
    line.button->onClick.Clear();
    if (isOwn) line.button->onClick.Add(this, [this, page] { OpenCollection(page); });
    line.percent->SetText(Percent(share));
    line.bar->SetProgress(share);
}

void ProfileCollectionCtrl::OpenCollection(StuffPageCtrl::SelectPage page) {
    onLeave.Raise();
    StuffPageCtrl::Open(page);
}

}  // namespace braxel
