#include "server/squads/standings.h"

#include <algorithm>
#include <ranges>
#include <string>

#include "protocol/limits.h"
#include "server/squads/squads.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

void TakeAll(World& world) {
    std::vector<Uid> due;
    {
        // At midnight all of them are due, and others have to be answered in between.
        constexpr int kAtOnce = 100;
        auto rows = world.database.Ask("SELECT uid FROM squads WHERE NOT disbanded AND taken < ? LIMIT ?",
                                       world.now() / kDay, kAtOnce);
        while (rows.Next()) due.push_back(rows.Int(0));
    }
    for (const Uid squad : due) TakeStanding(world, squad);
}

}  // namespace

void TakeStanding(World& world, Uid squad) {
    std::int64_t elo = 0;
    for (const Uid uid : world.squads.MembersOf(squad)) {
        const UserData member = world.players.Get(uid);
        elo += static_cast<std::int64_t>(member.slowelo() + member.fastelo());
    }
    const std::int64_t hearts = world.database.Number(
        "SELECT TOTAL(hearts) FROM squad_members WHERE squad = ? AND status = 0", squad);
    world.database.Do(R"(UPDATE squads SET old_elo = CASE taken WHEN 0 THEN ?1 ELSE elo END, elo = ?1,
        old_hearts = CASE taken WHEN 0 THEN ?2 ELSE hearts END, hearts = ?2, country = ?3, taken = ?4
        WHERE uid = ?5)",
                      elo, hearts, world.players.Get(world.squads.Find(squad)->leader).country(),
                      world.now() / kDay, squad);
}

Standings::Standings(World& world, Uid viewer) {
    const std::string country = world.players.Get(viewer).country();
    const auto own = world.squads.Of(viewer);
    auto rows = world.database.Ask(
        "SELECT uid, elo, old_elo, hearts, old_hearts, country FROM squads WHERE NOT disbanded ORDER BY uid");
    while (rows.Next()) {
        const Uid squad = rows.Int(0);
        const bool isNear = rows.Text(5) == country || std::ranges::count(own, squad) > 0;
        all_.push_back({squad, rows.Int(1), rows.Int(2), rows.Int(3), rows.Int(4), isNear});
    }
}

// Ranks begin at 1. Of two squads with the same value, the older one ranks higher.
int Standings::RankOf(const Standing& own, Value value, bool onlyNear) const {
    return 1 + static_cast<int>(std::ranges::count_if(all_, [&](const Standing& other) {
               return (other.isNear || !onlyNear) &&
                      (other.*value > own.*value || (other.*value == own.*value && other.squad < own.squad));
           }));
}

void Standings::Fill(SquadData& squad) const {
    const auto own = std::ranges::find(all_, squad.uid(), &Standing::squad);
    if (own == all_.end()) return;
    squad.set_oldelo(static_cast<float>(own->elo));
    squad.set_oldhearts(static_cast<int>(own->hearts));
    squad.set_worldelorank(RankOf(*own, &Standing::elo, false));
    squad.set_countryelorank(RankOf(*own, &Standing::elo, true));
    squad.set_localelorank(squad.countryelorank());
    squad.set_worldheartsrank(RankOf(*own, &Standing::hearts, false));
    squad.set_countryheartsrank(RankOf(*own, &Standing::hearts, true));
    squad.set_localheartsrank(squad.countryheartsrank());
    squad.set_oldworldelorank(RankOf(*own, &Standing::oldElo, false));
    squad.set_oldcountryelorank(RankOf(*own, &Standing::oldElo, true));
    squad.set_oldlocalelorank(squad.oldcountryelorank());
    squad.set_oldworldheartsrank(RankOf(*own, &Standing::oldHearts, false));
    squad.set_oldcountryheartsrank(RankOf(*own, &Standing::oldHearts, true));
    squad.set_oldlocalheartsrank(squad.oldcountryheartsrank());
}

std::vector<Uid> Standings::Ranking(bool byHearts, bool onlyNear) const {
    std::vector<Standing> ranked;
    std::ranges::copy_if(all_, std::back_inserter(ranked),
                         [=](const Standing& one) { return one.isNear || !onlyNear; });
    std::ranges::stable_sort(ranked, std::ranges::greater(), byHearts ? &Standing::hearts : &Standing::elo);
    std::vector<Uid> squads;
    std::ranges::transform(ranked, std::back_inserter(squads), &Standing::squad);
    return squads;
}

void AnswerSquadStandings(World& world) {
    world.requests.On(
        [&world](const Caller& caller, const C2S_326_get_squad_rank& request, S2C_327_get_squad_rank& reply) {
            const auto squads =
                Standings(world, caller.uid)
                    .Ranking(request.squadranktype() == HEARTS_RANK, request.ranktype() != WORLD_RANK);
            const int count = static_cast<int>(squads.size());
            reply.set_totalpage((count + kSquadsAPage - 1) / kSquadsAPage);
            const int first = std::clamp(request.page(), 0, reply.totalpage()) * kSquadsAPage;
            const auto page = squads | std::views::drop(first) | std::views::take(kSquadsAPage);
            for (SquadData& squad : DescribeSquads(world, {page.begin(), page.end()}, caller.uid))
                *reply.add_data() = std::move(squad);
            return kOk;
        });
    world.everySecond.push_back([&world] { TakeAll(world); });
}

}  // namespace server
