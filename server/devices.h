#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "server/net/connection.h"
#include "server/requests.h"
#include "server/storage/database.h"

namespace server {

// On which device each player plays, and what it was answered last; also after a restart. Clients number
// their requests, from another number at each start. So one that was long on its way doesn't pass for a new
// one, and a device that was left out doesn't pass for the one that plays.
class Devices {
public:
    explicit Devices(Database& database);

    enum class Origin {
        Playing,   // the next request of the device that plays, or its last one again
        Late,      // an older one
        Replaced,  // of a device after which another one has signed in
        Unknown
    };
    Origin OriginOf(Uid player, std::int32_t clientMessageId) const;
    // From this request on the player is here.
    void SignIn(Uid player, std::int32_t clientMessageId);

    // A request that has changed something or was refused gets the same answer again, for as long as it is
    // the last.
    std::optional<std::string> AnswerTo(Uid player, const Connection::Request& request) const;
    void Keep(Uid player, const Connection::Request& request, const std::string* answer);

    void Forget(Uid player);

private:
    Database& database_;
};

}  // namespace server
