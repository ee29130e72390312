#include "board/dialogs/decline_match_panel.h"

#include "chess/game/game_mgr.h"
#include "chess/records/playing_game_repository.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(DeclineMatchPanel);
REGISTER_COMPONENT(DisableIdeaBtnPanel);

void DeclineMatchPanel::OnStart() {
    question_->Ask("{0} declined your match", [this] { OnOKBtn(); });
    card_->onCloseAsked.Add(this, &DeclineMatchPanel::OnOKBtn);
}

void DeclineMatchPanel::OnOKBtn() {
    PlayingGameRepository::Instance().Remove(GameMgr::Instance().Game().GameID());
    card_->Close([] { GameMgr::Instance().LeaveGame(); });
}

void DisableIdeaBtnPanel::OnStart() {
    question_->Ask("{0} disabled Ideas Button for this game", [this] { card_->Close(); });
}

}  // namespace braxel
