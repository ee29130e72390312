#pragma once

#include "board/hud/running_game_panel.h"

namespace braxel {

// The panel around rapid, blitz and boss games.
class LiveGamePanel : public RunningGamePanel {
public:
    void OnStart() override;
    void OnDestroy() override;
};

}  // namespace braxel
