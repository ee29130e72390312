#include "player/leader_board_repository.h"

#include "chess/records/game_kinds.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

using namespace protodata;

LeaderEntity::LeaderEntity(const RankingListItem& item)
    : UId(item.uid()),
      NickName(item.nickname()),
      HeadIcon(item.headicon()),
      Level(item.level()),
      TotalCollection(static_cast<int>(item.totalcollection() * 100)),
      Elo(item.elo()),
      Rank(item.rank() + 1),
      Country(item.country()) {}

void LeaderBoardRepository::FetchPage(GameType type, int page) {
    if (!IsLive(type)) return;
    const auto& pages = type == SLOW ? m_SlowRanking : m_FastRanking;
    const auto known = pages.find(page);
    if (known == pages.end()) return RemoteGetPage(type, page);
    const Page rows = known->second;  // a listener may clear the pages
    onRankingPageReadey.Raise(page, rows);
}

void LeaderBoardRepository::RemoteGetPage(GameType type, int page) {
    auto request = SignedRequest<C2S_172_get_ranking_list>();
    request.set_gametype(type);
    request.set_page(page);
    request.set_ranktype(FilterMode == World     ? WORLD_RANK
                         : FilterMode == Country ? COUNTRY_RANK
                                                 : LOCAL_RANK);
    Fetching = true;
    NetworkMgr::Instance().Send(
        request,
        [this, type, page, asked = generation_](const S2C_173_get_ranking_list& reply) {
            if (asked == generation_) TakePage(type, page, reply);
        },
        [this, asked = generation_](Error) {
            if (asked != generation_) return;
            Fetching = false;
            onFetchFailed.Raise();
        });
}

void LeaderBoardRepository::TakePage(GameType type, int page, const S2C_173_get_ranking_list& reply) {
    Fetching = false;
    TotalPage = reply.totalpage();
    m_SelfRanking.reset();
    if (reply.has_selfrankinglistitem()) m_SelfRanking.emplace(reply.selfrankinglistitem());
    const Page rows = std::make_shared<const std::vector<LeaderEntity>>(reply.rankinglist().begin(),
                                                                        reply.rankinglist().end());
    (type == SLOW ? m_SlowRanking : m_FastRanking)[page] = rows;
    onRankingPageReadey.Raise(page, rows);
}

void LeaderBoardRepository::ChangeFilterMode(int mode) {
    FilterMode = mode;
    Clear();
}

void LeaderBoardRepository::Clear() {
    ++generation_;
    Fetching = false;
    m_SlowRanking.clear();
    m_FastRanking.clear();
    m_SelfRanking.reset();
}

}  // namespace braxel
