#include "chess/game/game_variants.h"

#include <stdexcept>

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "chess/records/playing_game_repository.h"
#include "framework/braxel.h"
#include "framework/local_player.h"
#include "player/system_setting_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using namespace protodata;

std::unique_ptr<ChessGame> MakeGame(IBoard& board, GamePtr entity, GamePlay& play) {
    if (entity->IsReward) return std::make_unique<AnalysisGame>(board, entity, play);
    switch (entity->GameType) {
        case SLOW:
            return std::make_unique<SlowGame>(board, entity, play);
        case FAST:
            return std::make_unique<FastGame>(board, entity, play);
        case BOSS:
            return std::make_unique<BossGame>(board, entity, play);
        case FRIEND:
            return std::make_unique<FriendGame>(board, entity, play);
        case FRIENDAI:
            return std::make_unique<FriendAIGame>(board, entity, play);
        case SQUAD:
            return std::make_unique<SquadGame>(board, entity, play);
        default:
            throw std::invalid_argument("games of type " + GameType_Name(entity->GameType.Value()) +
                                        " are not played on this board");
    }
}

void LiveGame::ClickBoard(engine::Vec3 point) {
    if (WaitOutTime() != 0) ChessGame::ClickBoard(point);
}
bool LiveGame::IsCanDrag(MovablePiece& piece) {
    return WaitOutTime() != 0 && ChessGame::IsCanDrag(piece);
}

GamePtr FindWaitingGame() {
    const auto& games = PlayingGameRepository::Instance();
    GamePtr urgent;
    for (const std::int64_t id : games.GetSelfTurnGameList()) {
        const GamePtr game = games.Get(id);
        if (game->Outcome != NORMAL || GameMgr::Instance().IsActive(id)) continue;
        if (!urgent || game->SelfRemainTime() < urgent->SelfRemainTime()) urgent = game;
    }
    return urgent;
}

void FriendGame::OnSelfMoved() {
    if (LocalPlayer::Get().isTutorialActive) return;  // its mascot would cover the card
    if (m_OriginBoard.IsInCheckmate() || m_OriginBoard.IsInStalemate()) return;
    if (!Braxel::SystemSettingService().GetFriendGameShowOtherGameSetting()) return;
    if (!ChessGameService::IsPlayingLive() && FindWaitingGame())
        PanelMgr::Instance().OpenPanel("GameViewPanel");
}

}  // namespace braxel
