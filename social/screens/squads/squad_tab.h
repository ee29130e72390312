#pragma once

#include "engine/scene/component.h"
#include "social/squads/squad_dialogs.h"

namespace braxel {

// On the lobby: leads to the squads from elsewhere.
class SquadTab : public engine::Component, public ISquadTab {
public:
    void OpenSquad(std::int64_t uid) override;
    void OpenFreeSlot() override;
};

}  // namespace braxel
