#pragma once

#include "engine/scene/object.h"
#include "lobby/game_cards/game_card.h"

namespace braxel {

// The card of a finished game.
class RecentPlayGameCtrl : public GameCard {
public:
    // Once, right after the card was made.
    void SetData(std::int64_t gameID, PlayPageCtrl& page);
    // Friends are offered a rematch, others friendship.
    void SetButtonStatus();

private:
    bool IsOpponentFriend() const;
    void OnAddFriend();
    void OnRematch();

    engine::Ref<engine::Button> m_RematchBtn = Bind("m_RematchBtn");
    engine::Ref<engine::Button> m_AddFriendBtn = Bind("m_AddFriendBtn");
    engine::Ref<engine::Object> m_RequestedBtn = Bind("m_RequestedBtn");
};

}  // namespace braxel
