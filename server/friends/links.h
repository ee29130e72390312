#pragma once

#include <cstdint>
#include <optional>
#include <string>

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

}  // namespace server
