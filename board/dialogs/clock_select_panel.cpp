#include "board/dialogs/clock_select_panel.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "ui/kit/ui_load.h"

namespace braxel {
namespace {

constexpr int kFirst = 9;  // one minute; the other time controls between friends follow

}  // namespace

REGISTER_COMPONENT(ClockSelectPanel);

void ClockSelectPanel::OnStart() {
    for (int i = 0; i < static_cast<int>(tiles_.size()); ++i) {
        const auto& tile = tiles_[static_cast<std::size_t>(i)];
        const auto button = tile->GetObject().GetInParents<engine::Button>();
        tile->Show(kFirst + i);
        button->onClick.Add(this, [this, i] { OnChangeTimeBtn(kFirst + i); });
        if (GameMgr::Instance().Game().TimeConfigCid() != kFirst + i) continue;
        button->SetInteractable(false);
        button->GetObject().Find("Outline")->SetActive(true);
    }
    m_DeclineMatchBtn->onClick.Add(this, &ClockSelectPanel::OnDeclineMatchBtn);
    GameMgr::Instance().Game().onGameFinish.Add(this, [this] { card_->Close(); });
    const IPlayer& self = GameMgr::Instance().Game().SelfPlayer();
    if (self.MoveCount() == 0 && !self.Inviter()) return;
    m_DeclineMatchBtn->SetInteractable(false);
    declineIcon_->SetMaterial(UILoad::GetUIGreyMaterial());
}

void ClockSelectPanel::OnChangeTimeBtn(int timeConfigCid) {
    Braxel::ChessGameService().RequestTimeControl(timeConfigCid);
    card_->Close();
}

void ClockSelectPanel::OnDeclineMatchBtn() {
    Braxel::ChessGameService().DeclineGame(GameMgr::Instance().Game().GameID());
    card_->Close([] { GameMgr::Instance().LeaveGame(); });
}

}  // namespace braxel
