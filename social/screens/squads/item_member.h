#pragma once

#include <functional>
#include <string>

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "protocol/squad.pb.h"

namespace braxel {

// A member of a squad, with the hearts or points for a ranking.
class ItemMember : public engine::Component {
public:
    void SetInfo(const protodata::SquadMemeberData& member, protodata::SquadRankType type);

private:
    engine::Ref<engine::Image> imgElo = Bind("imgElo");
    engine::Ref<engine::Image> imgFlag = Bind("imgFlag");
    engine::Ref<engine::Label> textMemberName = Bind("textMemberName");
    engine::Ref<engine::Label> textMemberLv = Bind("textMemberLv");
    engine::Ref<engine::Label> textMemberHeart = Bind("textMemberHeart");
    engine::Ref<engine::Image> img = Bind("img");
};

// A squad in a list. A tap on the number of players shows its members.
class ItemSquad : public engine::Component {
public:
    std::function<void()> onUnfold;  // also called when it folds

    void SetInfo(const protodata::SquadData& squad, bool showsMembers, protodata::SquadRankType type);

    void OnCreate() override;

private:
    engine::Ref<engine::Label> textSquadName = Bind("textSquadName");
    engine::Ref<engine::Button> btnShowMember = Bind("btnShowMember");
    engine::Ref<engine::Label> textSquadInfo = Bind("btnShowMember/textSquadInfo");
    engine::Ref<engine::Image> arrow_ = Bind("btnShowMember/Arrow");
    engine::Ref<engine::Object> members_ = Bind("Members");
    engine::Ref<engine::Object> demoMember = Bind("demoMember");
    engine::Color foldedColor_ = Value("foldedColor", engine::kWhite);
    engine::Color openColor_ = Value("openColor", engine::kWhite);
};

}  // namespace braxel
