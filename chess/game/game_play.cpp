#include "chess/game/game_play.h"

#include "engine/anim/tween.h"

namespace braxel {

void GamePlay::OnSceneLoaded() {
    m_PanelRoot = engine::Object::FindInScene("/Canvas");
    m_BattleCamera = engine::Object::FindInScene("/BattleCamera");
}

void GamePlay::Shutdown() {
    if (!m_Game) return;
    m_Game->Dispose();
    m_Game.reset();
}

engine::Camera& GamePlay::PanelCamera() const {
    return *m_PanelRoot->Find<engine::Camera>("UICamera");
}

void GamePlay::ShakeCamera() {
    engine::Tween::CompleteSilentlyOn(m_BattleCamera);
    engine::Tween::ShakePosition(m_BattleCamera, 0.2f, {.strength = {0.1f, 0.1f, 0}, .vibrato = 50});
}

}  // namespace braxel
