#pragma once

#include <cstdint>
#include <vector>

#include "protocol/squad.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// The values of all squads, which change once a day. The ranking of a country contains the squads whose
// leader is from there, and the viewer's own.
class Standings {
public:
    Standings(World& world, Uid viewer);

    // Fills in a squad's ranks, and their change since the day before.
    void Fill(protodata::SquadData& squad) const;
    // Returns the squads in the order of their ranks.
    std::vector<Uid> Ranking(bool byHearts, bool onlyNear) const;

private:
    struct Standing {
        Uid squad;
        std::int64_t elo, oldElo, hearts, oldHearts;  // of today and yesterday
        bool isNear;                                  // in the ranking of the viewer's country
    };
    using Value = std::int64_t Standing::*;

    int RankOf(const Standing& own, Value value, bool onlyNear) const;

    std::vector<Standing> all_;
};

// Stores the squad's values for today.
void TakeStanding(World& world, Uid squad);

// Answers requests for the leaderboards of squads, and updates them daily.
void AnswerSquadStandings(World& world);

}  // namespace server
