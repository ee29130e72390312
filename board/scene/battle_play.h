#pragma once

#include "board/intro/chess_game_animation_manager.h"
#include "chess/game/game_mgr.h"
#include "framework/scenes/scene.h"

namespace braxel {

// One visit to a game on the server, to play or review it.
class BattlePlay : public GamePlay {
public:
    explicit BattlePlay(const SceneGameParam& param);

    void OnSceneLoaded() override;
    void PlayExitAnimation(std::function<void()> done) override;
    bool IsReturnToPreviousUI() const override;
    bool IsFromPublicProfile() const override;

private:
    void MakeRoom() const;
    void StartGame();
    void PlayStart();

    const GameLive m_GameLiveType;
    const bool wasOnScreen_;
    GamePtr m_Entity;
    engine::Ref<IBoard> m_Board;
    engine::Ref<ChessGameAnimationManager> _chessGameAnimationManager;
};

}  // namespace braxel
