#include "chess/game/game_mgr.h"

#include "engine/core/log.h"

namespace braxel {

void GameMgr::EnterGame(std::int64_t uid, GameLive live) {
    engine::log::Info("#GameMgr# no board for game {} yet, asked for by {}", uid, static_cast<int>(live));
}

void GameMgr::EnterPuzzle() {
    engine::log::Info("#GameMgr# no board for puzzles yet");
}

}  // namespace braxel
