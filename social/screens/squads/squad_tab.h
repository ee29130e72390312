#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "social/squads/squad_dialogs.h"

namespace braxel {

// Opens the lobby's squad page from other screens.
class SquadTab : public engine::Component, public ISquadTab {
public:
    void OpenSquad(std::int64_t uid) override;
    void OpenFreeSlot() override;

    void OnUpdate() override;

private:
    std::optional<std::int64_t> wanted_;
};

}  // namespace braxel
