#pragma once

#include "engine/scene/object.h"
#include "lobby/game_cards/game_card.h"

namespace braxel {

// The card of a finished game.
class RecentPlayGameCtrl : public GameCard {
public:
    // Call once, right after creating the card.
    void SetData(std::int64_t gameID, PlayPageCtrl& page);
    // Offers friends a rematch, and others a friend request.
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
