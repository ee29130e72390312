#include "chess/game/game_variants.h"

#include <algorithm>
#include <stdexcept>

#include "chess/records/playing_game_repository.h"
#include "framework/braxel.h"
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

void FriendGame::SetActive(bool animated) {
    ChessGame::SetActive(animated);
    m_Following += onOriginBoardChange.Add(this, &FriendGame::OnMakeMove);
}

void FriendGame::OnMakeMove() {
    if (SelfPlayer().IsTurn()) return;
    if (!Braxel::SystemSettingService().GetFriendGameShowOtherGameSetting()) return;
    const auto waiting = PlayingGameRepository::Instance().GetSelfTurnGameList();
    if (std::ranges::any_of(waiting, [this](std::int64_t id) { return id != GameID(); })) {
        PanelMgr::Instance().OpenPanel("GameViewPanel");
    }
}

}  // namespace braxel
