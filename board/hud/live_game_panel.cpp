#include "board/hud/live_game_panel.h"

#include "academy/tutorial/tutorial_manager.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "player/player_service.h"

namespace braxel {

REGISTER_COMPONENT(LiveGamePanel);

void LiveGamePanel::OnStart() {
    RunningGamePanel::OnStart();
    // Players who chose to begin with a game can't leave their first match.
    const DeviceFlags& flags = Braxel::PlayerService();
    if (!TutorialManager::MatchesTutorialVersion() || flags.GetTutorialPath() != TutorialPathType::Pvp ||
        !flags.IsFirstMatch()) {
        return;
    }
    for (const auto& part : {leftSide_, rightSide_, m_BottomRoot}) part->SetActive(false);
}

void LiveGamePanel::OnDestroy() {
    TutorialManager::FinishGameTutorial();
}

}  // namespace braxel
