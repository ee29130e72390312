#include "engine/platform/push.h"

#include "engine/app/app.h"
#include "engine/data/preferences.h"
#include "engine/platform/choice_card.h"

namespace engine {
namespace {

constexpr const char* kAllowed = "PushAllowed";

}  // namespace

int ConfiguredPush::Permission() const {
    if (playerId_.empty()) return 0;
    return Preferences::Get().GetInt(kAllowed, 1) != 0 ? 2 : 1;
}

void ConfiguredPush::OpenSettings() {
    if (playerId_.empty()) return;
    ShowChoiceCard("Notifications", {"Allow", "Don't allow"}, [](std::optional<std::size_t> chosen) {
        if (chosen) Preferences::Get().SetInt(kAllowed, *chosen == 0);
        // Screens update when the player returns, as from a settings page of the machine.
        App::Get().Pause();
        App::Get().Resume();
    });
}

}  // namespace engine
