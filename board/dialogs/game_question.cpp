#include "board/dialogs/game_question.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"

namespace braxel {

REGISTER_COMPONENT(GameQuestion);

void GameQuestion::Ask(const std::string& text, Action onConfirm, Action onCancel) {
    IGame& game = GameMgr::Instance().Game();
    head_->SetSprite(Braxel::ChessGameService().GetOpponentHeadIcon(game.GameID(), "Mid"));
    text_->SetText(engine::Format(text, game.OpponentPlayer().Name()));
    confirmBtn_->onClick.ReplaceAll(this, std::move(onConfirm));
    if (cancelBtn_) cancelBtn_->onClick.ReplaceAll(this, std::move(onCancel));
}

}  // namespace braxel
