#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "player/profile_entity.h"

namespace braxel {

// The tile of one league: a head and a rating. The chosen one is larger, and its head extends beyond the
// edge.
class ProfilePointsTile : public engine::Component {
public:
    // `side` is the direction in which the head looks if another league is chosen: "Left" or "Right".
    void Show(protodata::GameType league, float rating, bool isChosen, const char* side);
    void Jump();  // call when it was just chosen

    engine::Event<>& OnClick() { return button_->onClick; }

private:
    engine::Ref<engine::Button> button_ = Bind(".");
    engine::Ref<engine::Label> points_ = Bind("Points");
    engine::Ref<engine::Object> selected_ = Bind("Selected");
    engine::Ref<engine::Image> selectedHead_ = Bind("Selected/Head");
    engine::Ref<engine::Image> notSelectedHead_ = Bind("NotSelected");
};

// The season's points and the ratings. On the player's own profile a tap chooses the league that the avatar
// shows.
class ProfilePointsCtrl : public engine::Component {
public:
    void RefreshContent(const ProfilePtr& profile);

    void OnCreate() override;

private:
    void Show(protodata::GameType chosen);
    void Choose(protodata::GameType league);

    engine::Ref<engine::Label> m_TxtPoints = Bind("m_TxtPoints");
    engine::Ref<ProfilePointsTile> m_SelectFast = Bind("m_SelectFast");
    engine::Ref<ProfilePointsTile> m_SelectSlow = Bind("m_SelectSlow");
    engine::Ref<ProfilePointsTile> m_SelectPuzzle = Bind("m_SelectPuzzle");
    ProfilePtr m_ProfileEntity;
    protodata::GameType chosen_ = protodata::SLOW;
};

}  // namespace braxel
