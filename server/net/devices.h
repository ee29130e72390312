#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>

#include "server/net/connection.h"
#include "server/requests.h"
#include "server/storage/database.h"

namespace server {

// Stores which device each player uses, and its last reply, so that a repeated request is answered but not
// executed again, even after a restart. Clients number their requests from a random start, which
// distinguishes new requests from delayed ones and from those of replaced devices.
class Devices {
public:
    explicit Devices(Database& database);

    enum class Origin {
        Playing,   // the next request of the current device, or a repetition of its last one
        Late,      // an older request
        Replaced,  // from a device that was replaced by a later sign-in
        Unknown
    };
    Origin OriginOf(Uid player, std::int32_t clientMessageId) const;
    // Makes this the player's current device, beginning with this request.
    void SignIn(Uid player, std::int32_t clientMessageId);

    // Returns the stored reply if this is the player's last request again. Replies are stored for requests
    // that were refused or have changed something.
    std::optional<Reply> FirstReplyTo(Uid player, const Connection::Request& request) const;
    void Keep(Uid player, const Connection::Request& request, const Reply& reply);
    // For requests that can safely be executed again: only stores their number.
    void Pass(Uid player, const Connection::Request& request) { passed_[player] = request.clientMessageId; }

    void Forget(Uid player);

private:
    std::optional<std::int32_t> LastOf(Uid player) const;
    void Save(Uid player, std::int32_t clientMessageId, std::int32_t messageId, const std::string& digest,
              const Reply& reply);

    Database& database_;
    // The numbers of the players' last requests, if they are newer than the saved ones. They needn't be
    // saved, since a restart ends all connections, and with them all delayed requests.
    std::unordered_map<Uid, std::int32_t> passed_;
};

}  // namespace server
