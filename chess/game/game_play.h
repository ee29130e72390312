#pragma once

#include <functional>
#include <memory>

#include "chess/game/i_game.h"
#include "engine/render/camera.h"
#include "engine/scene/object.h"

namespace braxel {

// Base of the scenes with a board: one visit, from entry to exit. It finds the fixed objects of the scene and
// creates the game that controls them.
class GamePlay {
public:
    virtual ~GamePlay() = default;

    // Called when the objects of the scene exist. Starts the game.
    virtual void OnSceneLoaded();
    virtual void Shutdown();
    virtual void PlayExitAnimation(std::function<void()> /*done*/) {}
    // Returns whether the lobby opens in the state in which the player left it.
    virtual bool IsReturnToPreviousUI() const { return false; }
    // Returns whether the game was opened from another player's profile.
    virtual bool IsFromPublicProfile() const { return false; }

    IGame* Game() const { return m_Game.get(); }  // null until the scene has loaded
    engine::Object& PanelRoot() const { return *m_PanelRoot; }
    engine::Camera& PanelCamera() const;
    void ShakeCamera();

protected:
    std::unique_ptr<IGame> m_Game;
    engine::Ref<engine::Object> m_PanelRoot;
    engine::Ref<engine::Object> m_BattleCamera;
};

}  // namespace braxel
