// The data that players see of each other: profiles and leaderboards.
#include "protocol/account.pb.h"
#include "protocol/chess.pb.h"
#include "server/economy/quests.h"
#include "server/economy/skins.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr int kRankingPageSize = 20;

float BossElo(const World& world, const UserData& player) {
    for (const auto& row : world.tables["BossBots"]) {
        if (row.at("cid") == player.bosstier()) return row.at("now_elo");
    }
    return 0;
}

Error Describe(World& world, Uid uid, ProfileData& profile) {
    const auto player = world.players.Find(uid);
    if (!player) return CODE_64_ACCOUNT_IS_NULL;
    profile.set_uid(uid);
    profile.set_nickname(player->nickname());
    profile.set_level(player->level());
    profile.set_exp(player->exp());
    profile.set_gameplayed(static_cast<int>(world.database.Number(
        "SELECT COUNT(*) FROM games JOIN seats ON game = uid WHERE player = ? AND over AND rewarded", uid)));
    profile.set_slowelo(player->slowelo());
    profile.set_fastelo(player->fastelo());
    profile.set_bosselo(BossElo(world, *player));
    profile.set_betaseason(player->slowelo() + player->fastelo() + profile.bosselo());
    profile.set_headicon(player->headicon());
    profile.set_country(player->country());
    profile.set_friendindex(static_cast<int>(
        world.database.Number("SELECT COUNT(*) FROM friends WHERE player = ? AND friend > 0", uid)));

    const bool real = world.players.IsReal(uid);
    const float all = player->totalcollection();
    const Collection collection = real ? CollectionOf(world, uid) : Collection{all, all, all, all, all};
    profile.set_unlockwhiteskinquantity(collection.white);
    profile.set_unlockblackskinquantity(collection.black);
    profile.set_unlockhandskinquantity(collection.hands);
    profile.set_unlockemotequantity(collection.emotes);
    profile.set_totalcollection(collection.total);

    SkinData& skin = *profile.mutable_skindata();
    skin = world.players.Load<SkinData>(uid);
    const auto skins = world.players.Load<S2C_87_get_skin_list>(uid);
    for (const AccountSkinData& owned : skins.skinlist()) {
        if (owned.cid() == skin.hand()) skin.set_handchips(owned.chips());
        if (owned.cid() == skin.whitepiece()) skin.set_whitepiecechips(owned.chips());
        if (owned.cid() == skin.blackpiece()) skin.set_blackpiecechips(owned.chips());
    }
    for (GameInfoData& game : world.games.Saved(uid, RECENT_SORT)) {
        if (game.pinned()) *profile.add_pinnedgamelist() = std::move(game);
    }
    return kOk;
}

// Keeps one page of the list, with the player in the middle if possible.
void KeepNeighbours(std::vector<UserData>& players, Uid uid) {
    const auto own = std::ranges::find(players, uid, &UserData::uid) - players.begin();
    const auto size = std::min<std::ptrdiff_t>(kRankingPageSize, std::ssize(players));
    const auto first = std::clamp<std::ptrdiff_t>(own - size / 2, 0, std::ssize(players) - size);
    players = {players.begin() + first, players.begin() + first + size};
}

void Rank(World& world, Uid uid, const C2S_172_get_ranking_list& request, S2C_173_get_ranking_list& reply) {
    const UserData self = world.players.Get(uid);
    auto players = world.database.All<UserData>(
        "SELECT data FROM people UNION SELECT data FROM players WHERE uid = ?", uid);
    if (request.ranktype() == COUNTRY_RANK)
        std::erase_if(players, [&](const UserData& player) { return player.country() != self.country(); });
    const auto elo = [&](const UserData& player) {
        return request.gametype() == FAST   ? player.fastelo()
               : request.gametype() == SLOW ? player.slowelo()
                                            : BossElo(world, player);
    };
    std::stable_sort(players.begin(), players.end(),
                     [&](const UserData& a, const UserData& b) { return elo(a) > elo(b); });

    if (request.ranktype() == LOCAL_RANK) KeepNeighbours(players, uid);

    const int count = static_cast<int>(players.size());
    const int first = std::clamp(request.page(), 0, count) * kRankingPageSize;
    for (int rank = 0; rank < count; ++rank) {
        const UserData& player = players[static_cast<std::size_t>(rank)];
        RankingListItem item;
        item.set_uid(player.uid());
        item.set_nickname(player.nickname());
        item.set_headicon(player.headicon());
        item.set_level(player.level());
        item.set_totalcollection(player.totalcollection());
        item.set_elo(elo(player));
        item.set_rank(rank);
        item.set_country(player.country());
        if (player.uid() == uid) *reply.mutable_selfrankinglistitem() = item;
        if (rank >= first && rank < first + kRankingPageSize) *reply.add_rankinglist() = item;
    }
    reply.set_totalpage((count + kRankingPageSize - 1) / kRankingPageSize);
}

}  // namespace

void AnswerPublicProfiles(World& world) {
    world.requests.On([&world](const Caller& caller, const C2S_106_get_profile_data& request,
                               S2C_107_get_profile_data& reply) {
        if (request.uid() == caller.uid) CountForQuests(world, caller.uid, "Profile", "View");
        return Describe(world, request.uid(), *reply.mutable_data());
    });
    world.requests.On([&world](const Caller& caller, const C2S_172_get_ranking_list& request,
                               S2C_173_get_ranking_list& reply) {
        Rank(world, caller.uid, request, reply);
        return kOk;
    });
}

}  // namespace server
