#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "server/requests.h"

namespace server {

struct World;

// Invitation links, which players can send to anybody. Each can be used once, within a week.
struct Link {
    Uid maker = 0;
    Uid squad = 0;  // 0 if the link only creates a friendship
};

Error MakeLink(World& world, Uid maker, Uid squad, std::string& link);
// Returns nothing if the link has expired, was used or never existed.
std::optional<Link> UseLink(World& world, std::int64_t id);
int LinksToday(World& world, Uid maker, bool forSquads);
// Returns unused links that were created between these times and were the first ones of their maker on that
// day: one for friends, and one for squads. Each link is returned only once.
std::vector<Link> TakeFirstLinks(World& world, std::int64_t from, std::int64_t to);

// Stores the links until they have expired.
void KeepLinks(World& world);

}  // namespace server
