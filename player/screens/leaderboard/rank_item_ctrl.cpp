#include "player/screens/leaderboard/rank_item_ctrl.h"

#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/config/confige_mgr.h"
#include "player/leagues.h"
#include "player/player_repository.h"
#include "ui/kit/ui_load.h"

namespace braxel {

using namespace protodata;

REGISTER_COMPONENT(RankItemCtrl);

void RankItemCtrl::SetData(GameType mode, int league) {
    const OwnLeague own = OwnLeague::In(mode);
    const bool isOwn = league == own.league;
    ShowLeague(mode, league);
    m_ObjCurrentExtraRoot->SetActive(isOwn);
    m_ObjBossCurExtraRoot->SetActive(false);
    ShowProgress({{0, 0}, {-8, -102}, "content"}, isOwn                 ? GetRankProgress(own.rating)
                                                  : league > own.league ? 1.f
                                                                        : 0.f);
    m_TxtRankName->SetText(GetRankName(league));
    m_TxtCurRank->SetText(engine::Format("{0}", engine::RoundHalfToEven(own.rating)));
    TintTexts(isOwn);
}

// Bosses have no strength that changes, so the one on the player's tier has none left to show.
void RankItemCtrl::SetData(int tier) {
    const int own = PlayerRepository::Instance().Get()->BossTier;
    const bool isOwn = tier == own;
    ShowStatus(isOwn, tier < own ? "defeated" : "lock");
    m_ObjCurrentExtraRoot->SetActive(false);
    m_ObjBossCurExtraRoot->SetActive(isOwn);
    ShowProgress({{0, 1}, {-8, 103}, "boss"}, tier > own ? 1.f : 0.f);
    m_ImgRankIcon->SetSprite(UILoad::GetGameModeIcon(BOSS, tier));
    m_TxtRankName->SetText(ConfigeMgr::Instance().m_BossBots.At(tier).name);
    m_TxtRankNum->SetText("HP: 0");
    m_TxtCurBoss->SetText("0 HP Left");
    TintTexts(isOwn);
}

void RankItemCtrl::ShowProgress(const Bar& bar, float progress) {
    m_SliderProgress->SetProgress(progress);
    m_SliderProgress->GetRect().SetPivot(bar.pivot);
    m_SliderProgress->GetRect().SetAnchoredPosition(bar.position);
    m_ImgSliderFill->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        std::string("Sprites/UISprite/Rank/Pnl/rank_pnl_slider_") + bar.fill));
}

void RankItemCtrl::TintTexts(bool isOwn) {
    const engine::Color color = isOwn ? engine::kWhite : engine::Color(135, 144, 166, 255) / 255.f;
    for (const auto& text : {m_TxtRankName, m_TxtRankNum}) text->SetColor(color);
}

}  // namespace braxel
