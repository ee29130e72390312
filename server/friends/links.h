#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "server/requests.h"

namespace server {

struct World;

// Links by which players invite others who needn't be known to them. Each can be used once, within a week.
struct Link {
    Uid maker = 0;
    Uid squad = 0;  // 0 for a friendship
};

Error MakeLink(World& world, Uid maker, Uid squad, std::string& link);
// Nothing when there is no such link any more.
std::optional<Link> UseLink(World& world, std::int64_t id);
int LinksToday(World& world, Uid maker, bool forSquads);

}  // namespace server
