#include "player/screens/leaderboard/league_view.h"

#include <limits>

#include "engine/data/resources.h"
#include "engine/text/format.h"
#include "player/leagues.h"
#include "player/player_repository.h"
#include "ui/kit/ui_load.h"

namespace braxel {

using protodata::GameType;

namespace {

std::string RatingsOf(int league) {
    const int low = GetMaxEloForRankLevel(league);
    const int next = GetMaxEloForRankLevel(league - 1);
    if (next == std::numeric_limits<int>::max()) return engine::Format("{0}+", low);
    return engine::Format("{0}-{1}", low, next - 1);
}

}  // namespace

OwnLeague OwnLeague::In(GameType mode) {
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    const float rating = mode == protodata::FAST ? player.FastElo : player.SlowElo;
    return {rating, GetRankLevel(rating)};
}

void LeagueView::ShowLeague(GameType mode, int league) {
    const int own = OwnLeague::In(mode).league;
    ShowStatus(league == own, own < league ? "pass" : "lock");
    m_ImgRankIcon->SetSprite(UILoad::GetGameModeIcon(mode, league));
    m_TxtRankNum->SetText(RatingsOf(league));
}

void LeagueView::ShowStatus(bool isOwn, const std::string& icon) {
    m_ObjCurrentRoot->SetActive(isOwn);
    m_ImgStatusIcon->GetObject().SetActive(!isOwn);
    m_ImgStatusIcon->SetSprite(
        engine::Resources::Get().Load<engine::Sprite>("Sprites/UISprite/Rank/Icon/rank_icon_" + icon));
}

}  // namespace braxel
