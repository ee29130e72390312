#include "chess/game/daily_search_game.h"

#include "chess/rules/fen_utility.h"
#include "engine/data/resources.h"
#include "engine/scene/template.h"
#include "framework/local_player.h"

namespace braxel {
namespace {

protodata::GameInfoData BothSides(std::int64_t uid) {
    protodata::GameInfoData game;
    game.set_whiteuseruid(uid);
    game.set_blackuseruid(uid);
    return game;
}

}  // namespace

DailySearchGame::DailySearchGame(IBoard& board, GamePlay& play)
    : m_Board(board),
      m_Service(play),
      sides_(BothSides(LocalPlayer::Get().uid), LocalPlayer::Get().uid),
      m_SelfPlayer(*this, sides_, Piece::White),
      m_OpponentPlayer(*this, sides_, Piece::Black) {
    m_Position.LoadFromFen(FenUtility::startFen);
}

void DailySearchGame::SetActive(bool) {
    m_Board.Init(*this);
    m_Board.BuildBoard(ViewSquare());
    engine::Object::Instantiate(
        engine::Resources::Get().Load<engine::Template>("UIPrefab/DailySearchGamePanel"),
        &m_Service.PanelRoot());
}

}  // namespace braxel
