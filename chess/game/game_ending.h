#pragma once

#include "chess/records/game_entity.h"
#include "engine/core/event.h"
#include "engine/scene/routine.h"

namespace braxel {

class GamePlay;
class IGame;

// Presents the end of a game: the defeated king, the clock that runs out, the pieces leaving, the reward and
// its card.
class GameEnding {
public:
    GameEnding(IGame& game, GamePtr entity, GamePlay& play);
    ~GameEnding();

    void Present();     // call when the game has an outcome
    void ShowResult();  // call when its reward has arrived

private:
    void FinishAfterPresentation();
    engine::Routine WatchClocks();

    IGame& game_;
    const GamePtr entity_;
    GamePlay& play_;
    engine::Connections following_;
    engine::RoutineHandle clocks_;
};

}  // namespace braxel
