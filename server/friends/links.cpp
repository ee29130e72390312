#include "server/friends/links.h"

#include "protocol/limits.h"
#include "server/world/world.h"

namespace server {
namespace {

constexpr std::int64_t kValidFor = 7 * kDay;

}  // namespace

int LinksToday(World& world, Uid maker, bool forSquads) {
    return static_cast<int>(world.database.Number(
        "SELECT COUNT(*) FROM invitation_links WHERE maker = ? AND (squad != 0) = ? AND time >= ?", maker,
        forSquads, world.now() / kDay * kDay));
}

Error MakeLink(World& world, Uid maker, Uid squad, std::string& link) {
    if (LinksToday(world, maker, squad != 0) >= protodata::kMaxLinksADay)
        return protodata::CODE_65_TODAY_CREATE_INVITE_LINK_IS_MAX;
    world.database.Do("DELETE FROM invitation_links WHERE time <= ?", world.now() - kValidFor);
    const std::int64_t id = RandomNumber();
    world.database.Do("INSERT INTO invitation_links (id, maker, squad, time) VALUES (?, ?, ?, ?)", id, maker,
                      squad, world.now());
    link = world.deployment.at("linkPrefix").get<std::string>() + (squad != 0 ? "squad" : "friend") +
           std::to_string(id);
    return kOk;
}

std::optional<Link> UseLink(World& world, std::int64_t id) {
    Link link;
    {
        auto rows = world.database.Ask(
            "SELECT maker, squad FROM invitation_links WHERE id = ? AND NOT used AND time > ?", id,
            world.now() - kValidFor);
        if (!rows.Next()) return std::nullopt;
        link = {rows.Int(0), rows.Int(1)};
    }
    world.database.Do("UPDATE invitation_links SET used = 1 WHERE id = ?", id);
    return link;
}

std::vector<Link> TakeFirstLinks(World& world, std::int64_t from, std::int64_t to) {
    std::vector<std::pair<std::int64_t, Link>> links;
    {
        auto rows = world.database.Ask(R"(SELECT id, maker, squad FROM invitation_links AS link
            WHERE NOT used AND NOT had_guest AND time BETWEEN ? AND ?
                AND NOT EXISTS (SELECT 1 FROM invitation_links AS earlier
                WHERE earlier.maker = link.maker AND (earlier.squad = 0) = (link.squad = 0)
                AND earlier.time / 86400 = link.time / 86400
                AND (earlier.time < link.time OR (earlier.time = link.time AND earlier.id < link.id))))",
                                       from, to);
        while (rows.Next()) links.push_back({rows.Int(0), {rows.Int(1), rows.Int(2)}});
    }
    std::vector<Link> taken;
    for (const auto& [id, link] : links) {
        world.database.Do("UPDATE invitation_links SET had_guest = 1 WHERE id = ?", id);
        taken.push_back(link);
    }
    return taken;
}

void KeepLinks(World& world) {
    world.database.Do(R"(CREATE TABLE IF NOT EXISTS invitation_links (
        id INTEGER PRIMARY KEY, maker INTEGER, squad INTEGER, time INTEGER, used INTEGER DEFAULT 0))");
    world.database.AddColumn("invitation_links", "had_guest", "INTEGER DEFAULT 0");
    world.database.Do("CREATE INDEX IF NOT EXISTS links_by_maker ON invitation_links (maker, time)");
    world.database.Do("CREATE INDEX IF NOT EXISTS links_by_time ON invitation_links (time)");
    world.players.onErased.push_back(
        [&world](Uid uid) { world.database.Do("DELETE FROM invitation_links WHERE maker = ?", uid); });
}

}  // namespace server
