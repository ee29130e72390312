#include "board/hud/end_game_analysis_panel.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_dialogs.h"
#include "chess/game/game_mgr.h"
#include "chess/game/recorded_game.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "player/player_repository.h"
#include "social/squads/squad_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(EndGameAnalysisPanel);

void EndGameAnalysisPanel::Mark::Show(bool marked) const {
    selected->SetActive(marked);
    icon->SetColor(marked ? onColor : offColor);
    text->SetText(marked ? on : off);
}

void EndGameAnalysisPanel::OnStart() {
    BaseGamePanel::OnStart();
    entity_ = dynamic_cast<RecordedGame&>(*m_Game).Entity();
    const Mark& save = marks_[0];
    const Mark& pin = marks_[1];
    save.button->onClick.Add(this, [this] { Braxel::ChessGameService().SaveGame(entity_); });
    pin.button->onClick.Add(this, &EndGameAnalysisPanel::OnPinBtn);
    m_ShareBtn->onClick.Add(this, [this] { Braxel::SquadService().OpenShareGamePanel(entity_->GameID); });
    // A squad mate's game can't be saved, pinned or shared. Only its players can do that.
    const bool isOwn = !GameMgr::Instance().Service()->IsFromPublicProfile() && IsOwner();
    save.button->GetObject().SetActive(isOwn);
    pin.button->GetObject().SetActive(isOwn);
    m_ShareBtn->GetObject().SetActive(isOwn);

    following_ += entity_->Collected.ValueChanged.Add(this, [this] { marks_[0].Show(entity_->Collected); });
    following_ += entity_->Pinned.ValueChanged.Add(this, [this] { marks_[1].Show(entity_->Pinned); });
    following_ += entity_->LeaveEmoteIndex.ValueChanged.Add(
        this, [this] { m_LeaveEmoteText->SetText(std::to_string(entity_->LeaveEmoteIndex.Value())); });
}

void EndGameAnalysisPanel::OnPinBtn() {
    if (entity_->Pinned) {
        Braxel::ChessGameService().UnpinGame(entity_->GameID);
    } else {
        Braxel::ChessGameService().PinGame(entity_->GameID);
    }
}

bool EndGameAnalysisPanel::IsOwner() const {
    return entity_->OwnerUID == PlayerRepository::Instance().Get()->UID;
}

// Visitors leave emotes; the players view them.
void EndGameAnalysisPanel::OnEmotionBtn() {
    const bool isEmpty = entity_->LeaveEmoteList.Count() == 0;
    if (isEmpty && !Braxel::ChessGameService().CanLeaveEmote(*entity_)) return;
    PanelMgr::Instance().OpenPanel<ISavedGameCard>("GameSavesAddEmotesPanel")->SetData(entity_);
}

}  // namespace braxel
