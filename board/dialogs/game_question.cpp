#include "board/dialogs/game_question.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "player/system_setting_service.h"

namespace braxel {

REGISTER_COMPONENT(GameQuestion);

void GameQuestion::Ask(const std::string& text, Action onConfirm, Action onCancel) {
    IGame& game = GameMgr::Instance().Game();
    // Lifts the card by an eighth of its height. Otherwise its buttons would appear where the player is about
    // to tap "Confirm".
    if (Braxel::SystemSettingService().GetGameMoveConfirmationSetting(game.GameType()))
        GetRect().SetPivot({0.5f, -0.125f});
    head_->SetSprite(Braxel::ChessGameService().GetOpponentHeadIcon(game.GameID(), "Mid"));
    text_->SetText(engine::Format(text, game.OpponentPlayer().Name()));
    confirmBtn_->onClick.ReplaceAll(this, std::move(onConfirm));
    if (cancelBtn_) cancelBtn_->onClick.ReplaceAll(this, std::move(onCancel));
}

}  // namespace braxel
