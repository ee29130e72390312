#pragma once

#include "engine/scene/object.h"
#include "social/squads/squad_dialogs.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Lets the player choose a squad in which to share a game.
class ShareToSquadPanel : public engine::Component, public IGameSharing {
public:
    void SetGame(std::int64_t gameID) override { m_GameID = gameID; }

    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Object> m_SquadParent = Bind("m_SquadParent");
    engine::Ref<engine::Object> m_SquadPrefab = Bind("m_SquadPrefab");
    std::int64_t m_GameID = 0;
};

}  // namespace braxel
