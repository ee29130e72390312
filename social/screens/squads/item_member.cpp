#include "social/screens/squads/item_member.h"

#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "player/profile_service.h"
#include "protocol/limits.h"
#include "social/squads/squad_repository.h"
#include "ui/kit/player_info.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(ItemMember);
REGISTER_COMPONENT(ItemSquad);

void ItemMember::SetInfo(const protodata::SquadMemeberData& member, protodata::SquadRankType type) {
    const bool countsHearts = type == protodata::HEARTS_RANK;
    imgElo->SetSprite(UILoad::GetHeadIcon(member.head()));
    Braxel::ProfileService().OpenWith(imgElo->GetObject(), member.uid());
    imgFlag->SetSprite(UILoad::LoadCountryFlag(member.country()));
    textMemberName->SetText(member.name());
    textMemberLv->SetText(PlayerCaption(member.level(), static_cast<int>(member.totalcollection())));
    textMemberHeart->SetText(countsHearts ? std::to_string(member.heart())
                                          : engine::ToText(member.totalelo()));
    img->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        countsHearts ? "Sprites/UISprite/Squad/squad_img_11" : "Sprites/UISprite/Squad/squad_img_10"));
}

void ItemSquad::OnCreate() {
    btnShowMember->onClick.Add(this, [this] {
        if (const auto unfold = onUnfold) unfold();
    });
}

void ItemSquad::SetInfo(const protodata::SquadData& squad, bool showsMembers, protodata::SquadRankType type) {
    textSquadName->SetText(squad.name());
    textSquadInfo->SetText(
        engine::Format("{0}/{1} players", squad.memberlist_size(), protodata::kMaxSquadMembers));
    for (engine::Graphic* part : std::initializer_list<engine::Graphic*>{textSquadInfo.Get(), arrow_.Get()}) {
        part->SetColor(showsMembers ? openColor_ : foldedColor_);
    }
    arrow_->GetTransform().SetLocalRotation({showsMembers ? 180.f : 0.f, 0, 0});
    members_->SetActive(showsMembers);
    members_->DestroyChildren();
    if (!showsMembers || squad.memberlist().empty()) return;
    for (const protodata::SquadMemeberData& member : squad.memberlist()) {
        engine::Object& row = demoMember->Copy(members_);
        row.SetActive(true);
        row.Get<ItemMember>()->SetInfo(member, type);
    }
    members_->Child(members_->ChildCount() - 1).Find("Line")->SetActive(false);
}

}  // namespace braxel
