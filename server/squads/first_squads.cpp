// The initial squads of a world. Like all others, they can grow, change and break up.
#include "server/squads/first_squads.h"

#include "server/chat/chat.h"
#include "server/squads/squads.h"
#include "server/squads/standings.h"
#include "server/world/world.h"

namespace server {

namespace {

void MakeSquad(World& world, const nlohmann::json& row) {
    std::vector<Uid> members;
    for (const auto& name : row.at("members")) {
        if (const Uid uid = world.players.Simulated(name)) members.push_back(uid);
    }
    Uid squad = 0;
    if (members.empty() || FoundSquad(world, row.at("name"), members.front(), squad) != kOk) return;
    int hearts = row.at("hearts");
    for (std::size_t i = 0; i < members.size(); ++i) {
        if (i > 0) JoinSquad(world, squad, members[i]);
        // Divides the hearts as evenly as possible.
        const int share = hearts / static_cast<int>(members.size() - i);
        world.squads.AddHearts(squad, members[i], share);
        hearts -= share;
    }
    world.database.Do("UPDATE squads SET motto = ?, taken = 0 WHERE uid = ?",
                      row.at("motto").get<std::string>(), squad);
    TakeStanding(world, squad);
    RemoveChat(world, squad);
}

}  // namespace

void MakeSquads(World& world) {
    for (const auto& row : world.beginnings["Squads"]) {
        const std::string name = row.at("name");
        // A squad that has broken up isn't created again.
        if (!world.database.Ask("SELECT 1 FROM squads WHERE name = ?", name).Next()) MakeSquad(world, row);
    }
}

}  // namespace server
