#include "server/world/squads.h"

#include <algorithm>

#include "protocol/limits.h"
#include "server/texts.h"

namespace server {

using namespace protodata;

Squads::Squads(Database& database, const Players& players) : database_(database), players_(players) {
    // Times are days or Unix seconds; `place` is the order in which the members joined.
    database_.Do(R"(CREATE TABLE IF NOT EXISTS squads (
        uid INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT COLLATE NOCASE, motto TEXT DEFAULT '',
        leader INTEGER, open INTEGER DEFAULT 1, disbanded INTEGER DEFAULT 0, country TEXT DEFAULT '',
        elo INTEGER DEFAULT 0, old_elo INTEGER DEFAULT 0, hearts INTEGER DEFAULT 0,
        old_hearts INTEGER DEFAULT 0, taken INTEGER DEFAULT 0))");
    database_.Do("CREATE INDEX IF NOT EXISTS squads_by_name ON squads (name)");
    database_.AddColumn("squads", "look", "TEXT");           // see LookOf
    database_.AddColumn("squads", "caseless_look", "TEXT");  // see CaselessLookOf
    database_.Do("CREATE INDEX IF NOT EXISTS squads_by_look ON squads (look)");
    database_.Do("CREATE INDEX IF NOT EXISTS squads_by_caseless_look ON squads (caseless_look)");
    database_.Do("CREATE INDEX IF NOT EXISTS squads_to_rank ON squads (taken) WHERE NOT disbanded");
    database_.Do(R"(CREATE TABLE IF NOT EXISTS squad_members (
        place INTEGER PRIMARY KEY AUTOINCREMENT, squad INTEGER, player INTEGER, hearts INTEGER DEFAULT 0,
        since INTEGER, status INTEGER DEFAULT 0, reward INTEGER DEFAULT 0, trade_notice BLOB,
        UNIQUE (squad, player)))");
    database_.AddColumn("squad_members", "wrote", "INTEGER DEFAULT 0");  // in the chat, by real members only
    database_.Do("CREATE INDEX IF NOT EXISTS squads_by_member ON squad_members (player)");
}

std::optional<Squad> Squads::Find(Uid squad) const {
    auto rows = database_.Ask("SELECT name, motto, leader, open, disbanded FROM squads WHERE uid = ?", squad);
    if (!rows.Next()) return std::nullopt;
    return Squad{squad,       std::string(rows.Text(0)), std::string(rows.Text(1)),
                 rows.Int(2), rows.Int(3) != 0,          rows.Int(4) != 0};
}

Uid Squads::WithName(const std::string& name) const {
    return database_.Number("SELECT uid FROM squads WHERE (look = ? OR caseless_look = ?) AND NOT disbanded",
                            LookOf(name), CaselessLookOf(name));
}

std::vector<Uid> Squads::Of(Uid player) const {
    std::vector<Uid> squads;
    auto rows = database_.Ask(
        "SELECT squad FROM squad_members WHERE player = ? AND status = 0 ORDER BY place", player);
    while (rows.Next()) squads.push_back(rows.Int(0));
    return squads;
}

std::vector<Uid> Squads::LedBySimulatedPlayers() const {
    std::vector<Uid> squads;
    auto rows = database_.Ask(
        "SELECT uid FROM squads WHERE NOT disbanded AND leader IN (SELECT uid FROM simulated_players)");
    while (rows.Next()) squads.push_back(rows.Int(0));
    return squads;
}

std::vector<Uid> Squads::MembersOf(Uid squad) const {
    std::vector<Uid> members;
    auto rows = database_.Ask(
        "SELECT player FROM squad_members WHERE squad = ? AND status = 0 ORDER BY place", squad);
    while (rows.Next()) members.push_back(rows.Int(0));
    return members;
}

Error Squads::MayTakePart(Uid squad, Uid player) const {
    const auto found = Find(squad);
    if (!found) return CODE_95_SQUAD_NOT_EXISTS;
    if (found->disbanded) return CODE_88_SUQAD_IS_DISBAND;
    return std::ranges::count(MembersOf(squad), player) > 0 ? kOk : CODE_91_NOT_JOIN_SQUAD;
}

bool Squads::IsListed(Uid squad, Uid player) const {
    return database_.Ask("SELECT 1 FROM squad_members WHERE squad = ? AND player = ?", squad, player).Next();
}

bool Squads::HasRoom(Uid player) const {
    // Simulated players join everybody who wants it.
    return !players_.IsReal(player) ||
           database_.Number("SELECT COUNT(*) FROM squad_members WHERE player = ?", player) < kMaxSquads;
}

std::int64_t Squads::MemberSince(Uid squad, Uid player) const {
    return database_.Number("SELECT since FROM squad_members WHERE squad = ? AND player = ?", squad, player);
}

int Squads::HeartsOf(Uid squad, Uid player) const {
    return static_cast<int>(
        database_.Number("SELECT hearts FROM squad_members WHERE squad = ? AND player = ?", squad, player));
}

void Squads::AddHearts(Uid squad, Uid player, int hearts) {
    database_.Do("UPDATE squad_members SET hearts = hearts + ? WHERE squad = ? AND player = ?", hearts, squad,
                 player);
}

}  // namespace server
