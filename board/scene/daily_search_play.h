#pragma once

#include "board/intro/chess_game_animation_manager.h"
#include "chess/game/game_play.h"

namespace braxel {

// One visit to the board that is shown during the search for a daily opponent.
class DailySearchPlay : public GamePlay {
public:
    void OnSceneLoaded() override;
    void PlayExitAnimation(std::function<void()> done) override;

private:
    engine::Ref<ChessGameAnimationManager> _chessGameAnimationManager;
};

}  // namespace braxel
