#pragma once

#include <functional>
#include <memory>

#include "chess/game/i_game.h"
#include "engine/render/camera.h"
#include "engine/scene/object.h"

namespace braxel {

// One visit to a scene with a board, from its entry to its exit. It finds the fixed objects of the scene and
// makes the game that drives them. The screens derive from it.
class GamePlay {
public:
    virtual ~GamePlay() = default;

    // When the objects of the scene exist: the game begins.
    virtual void OnSceneLoaded();
    virtual void Shutdown();
    virtual void PlayExitAnimation(std::function<void()> /*done*/) {}
    // Whether the lobby comes back as it was left, instead of afresh.
    virtual bool IsReturnToPreviousUI() const { return false; }
    // Whether it was opened from the profile of somebody else.
    virtual bool IsFromPublicProfile() const { return false; }

    IGame* Game() const { return m_Game.get(); }  // none until the scene has loaded
    engine::Object& PanelRoot() const { return *m_PanelRoot; }
    engine::Camera& PanelCamera() const;
    void ShakeCamera();

protected:
    std::unique_ptr<IGame> m_Game;
    engine::Ref<engine::Object> m_PanelRoot;
    engine::Ref<engine::Object> m_BattleCamera;
};

}  // namespace braxel
