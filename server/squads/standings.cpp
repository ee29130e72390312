#include "server/squads/standings.h"

#include <algorithm>
#include <string>
#include <vector>

#include "server/squads/squads.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr int kSquadPageSize = 10;

struct Standing {
    Uid squad;
    std::string country;
    // The values of today and yesterday.
    std::int64_t elo, oldElo, hearts, oldHearts;
};
using Value = std::int64_t Standing::*;

std::vector<Standing> Standings(World& world) {
    std::vector<Standing> standings;
    auto rows = world.database.Ask(
        "SELECT uid, country, elo, old_elo, hearts, old_hearts FROM squads WHERE NOT disbanded ORDER BY uid");
    while (rows.Next())
        standings.push_back(
            {rows.Int(0), std::string(rows.Text(1)), rows.Int(2), rows.Int(3), rows.Int(4), rows.Int(5)});
    return standings;
}

// Returns the squads of the viewer's country, and the viewer's own.
std::vector<Standing> Nearby(World& world, std::vector<Standing> standings, Uid viewer) {
    const std::string country = world.players.Get(viewer).country();
    const auto own = SquadsOf(world, viewer);
    std::erase_if(standings, [&](const Standing& one) {
        return one.country != country && std::ranges::count(own, one.squad) == 0;
    });
    return standings;
}

// Ranks begin at 1. Of two squads with the same value, the older one ranks higher.
int RankOf(const std::vector<Standing>& standings, const Standing& own, Value value) {
    return 1 + static_cast<int>(std::ranges::count_if(standings, [&](const Standing& other) {
               return other.*value > own.*value || (other.*value == own.*value && other.squad < own.squad);
           }));
}

void TakeAll(World& world) {
    std::vector<Uid> due;
    {
        auto rows = world.database.Ask("SELECT uid FROM squads WHERE NOT disbanded AND taken < ?",
                                       world.now() / kDay);
        while (rows.Next()) due.push_back(rows.Int(0));
    }
    for (const Uid squad : due) TakeStanding(world, squad);
}

}  // namespace

void TakeStanding(World& world, Uid squad) {
    std::int64_t elo = 0;
    for (const Uid uid : MembersOf(world, squad)) {
        const UserData member = world.players.Get(uid);
        elo += static_cast<std::int64_t>(member.slowelo() + member.fastelo());
    }
    const std::int64_t hearts = world.database.Number(
        "SELECT TOTAL(hearts) FROM squad_members WHERE squad = ? AND status = 0", squad);
    world.database.Do(R"(UPDATE squads SET old_elo = CASE taken WHEN 0 THEN ?1 ELSE elo END, elo = ?1,
        old_hearts = CASE taken WHEN 0 THEN ?2 ELSE hearts END, hearts = ?2, country = ?3, taken = ?4
        WHERE uid = ?5)",
                      elo, hearts, world.players.Get(FindSquad(world, squad)->leader).country(),
                      world.now() / kDay, squad);
}

void FillStanding(World& world, SquadData& squad, Uid viewer) {
    const auto standings = Standings(world);
    const auto own = std::ranges::find(standings, squad.uid(), &Standing::squad);
    if (own == standings.end()) return;
    const auto nearby = Nearby(world, standings, viewer);
    const auto rank = [&](Value value, bool country) {
        return RankOf(country ? nearby : standings, *own, value);
    };
    squad.set_oldelo(static_cast<float>(own->elo));
    squad.set_oldhearts(static_cast<int>(own->hearts));
    squad.set_worldelorank(rank(&Standing::elo, false));
    squad.set_countryelorank(rank(&Standing::elo, true));
    squad.set_localelorank(squad.countryelorank());
    squad.set_worldheartsrank(rank(&Standing::hearts, false));
    squad.set_countryheartsrank(rank(&Standing::hearts, true));
    squad.set_localheartsrank(squad.countryheartsrank());
    squad.set_oldworldelorank(rank(&Standing::oldElo, false));
    squad.set_oldcountryelorank(rank(&Standing::oldElo, true));
    squad.set_oldlocalelorank(squad.oldcountryelorank());
    squad.set_oldworldheartsrank(rank(&Standing::oldHearts, false));
    squad.set_oldcountryheartsrank(rank(&Standing::oldHearts, true));
    squad.set_oldlocalheartsrank(squad.oldcountryheartsrank());
}

void AnswerSquadStandings(World& world) {
    world.requests.On(
        [&world](const Caller& caller, const C2S_326_get_squad_rank& request, S2C_327_get_squad_rank& reply) {
            auto standings = Standings(world);
            if (request.ranktype() != WORLD_RANK) standings = Nearby(world, std::move(standings), caller.uid);
            const Value value = request.squadranktype() == HEARTS_RANK ? &Standing::hearts : &Standing::elo;
            std::ranges::stable_sort(standings, std::ranges::greater(), value);
            const int count = static_cast<int>(standings.size());
            reply.set_totalpage((count + kSquadPageSize - 1) / kSquadPageSize);
            const int first = std::clamp(request.page(), 0, reply.totalpage()) * kSquadPageSize;
            for (int i = first; i < std::min(first + kSquadPageSize, count); ++i)
                *reply.add_data() =
                    DescribeSquad(world, standings[static_cast<std::size_t>(i)].squad, caller.uid);
            return kOk;
        });
    world.everySecond.push_back([&world] { TakeAll(world); });
}

}  // namespace server
