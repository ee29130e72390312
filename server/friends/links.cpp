#include "server/friends/links.h"

#include "protocol/limits.h"
#include "server/world.h"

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
