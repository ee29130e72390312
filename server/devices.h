#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>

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
    void Keep(Uid player, const Connection::Request& request, const std::string& answer);
    // One that may as well be answered anew.
    void Pass(Uid player, const Connection::Request& request) { passed_[player] = request.clientMessageId; }

    void Forget(Uid player);

private:
    std::optional<std::int32_t> LastOf(Uid player) const;
    void Save(Uid player, std::int32_t clientMessageId, std::int32_t messageId, const std::string& digest,
              const std::string& answer);

    Database& database_;
    // The players' last requests, where those are newer than what is saved. No older one outlives the server,
    // so that they needn't either.
    std::unordered_map<Uid, std::int32_t> passed_;
};

}  // namespace server
