#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// A friend who can be challenged.
class PlayerViewFriendCtrl : public engine::Component {
public:
    void InitGameView(std::int64_t userID);

    engine::Ref<engine::Object> m_Separator = Bind("m_Separator");

    void OnCreate() override;

private:
    void OnPlayBtn();

    engine::Ref<engine::Button> row_ = Bind(".");
    engine::Ref<engine::Button> m_PlayBtn = Bind("m_PlayBtn");
    engine::Ref<engine::Image> m_HeadIcon = Bind("m_HeadIcon");
    engine::Ref<engine::Label> m_OpponentName = Bind("m_OpponentName");
    engine::Ref<engine::Label> m_OpponentLevel = Bind("m_OpponentLevel");
    engine::Ref<engine::Label> m_StreakText = Bind("m_StreakText");
    engine::Ref<engine::Label> lastActive_ = Bind("m_ClockCtrl/m_TxtLastActive");
    std::int64_t m_UserID = 0;
};

// Suggests a few friends for the next game, except the current opponent.
// No screen uses it yet.
class PlayerViewPanel : public engine::Component {
public:
    void ClosePanel() { card_->Close(); }

    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Object> m_GameParent = Bind("m_GameParent");
    engine::Ref<PlayerViewFriendCtrl> friendPrefab_ = Bind("Friend");
    engine::Ref<engine::Object> nobody_ = Bind("Nobody");
};

}  // namespace braxel
