#include "player/screens/leaderboard/rank_type_panel.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "player/leader_board_repository.h"
#include "player/screens/leaderboard/rank_panel.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(RankTypePanel);

void RankTypePanel::OnCreate() {
    m_WorldBtn->onClick.Add(this, [this] { Choose(LeaderBoardRepository::World); });
    m_CountryBtn->onClick.Add(this, [this] { Choose(LeaderBoardRepository::Country); });
    m_LocalBtn->onClick.Add(this, [this] { Choose(LeaderBoardRepository::Local); });
    Init();
}

void RankTypePanel::Init() {
    const int scope = LeaderBoardRepository::Instance().FilterMode;
    m_WorldBtn->GetObject().Find("Chosen")->SetActive(scope == LeaderBoardRepository::World);
    m_CountryBtn->GetObject().Find("Chosen")->SetActive(scope == LeaderBoardRepository::Country);
    m_LocalBtn->GetObject().Find("Chosen")->SetActive(scope == LeaderBoardRepository::Local);
    if (const auto panel = PanelMgr::Instance().GetPanel<RankPanel>("RankPanel")) panel->ShowLeaderBoard();
}

void RankTypePanel::Choose(int scope) {
    LeaderBoardRepository::Instance().ChangeFilterMode(scope);
    Init();
    card_->Close();
}

}  // namespace braxel
