#pragma once

#include <cstdint>
#include <vector>

#include "protocol/account.pb.h"
#include "server/world/players.h"

namespace server {

// All friendships, and the requests that lead to them.
class Friendships {
public:
    Friendships(Database& database, Players& players);

    // Includes the bot, which is everybody's friend.
    std::vector<Uid> Of(Uid player) const;
    // Returns the number of friends besides the bot.
    int Count(Uid player, int atMost) const;
    bool AreFriends(Uid player, Uid other) const;
    // Returns whether the player can have another friend.
    bool HasRoom(Uid player) const;
    // Makes two players friends, and removes their requests to each other.
    void Connect(Uid player, Uid other);
    void Disconnect(Uid player, Uid other);
    // The record of the games between two friends.
    protodata::FriendData RecordOf(Uid player, Uid other) const;
    void SaveRecord(Uid player, Uid other, const protodata::FriendData& record);

    struct Request {
        Uid asker, asked;
        std::int64_t time;
    };
    void Ask(const Request& request);
    // A refused request remains, so that the same player can't ask again.
    void Refuse(Uid asker, Uid asked);
    bool HasAsked(Uid asker, Uid asked) const;
    bool WasRefused(Uid asker, Uid asked) const;
    // Returns the latest players who wait for this one's answer.
    std::vector<Uid> WaitingFor(Uid asked, int atMost) const;
    std::vector<Uid> AskedBy(Uid asker) const;
    // Returns the number of requests since then, refused ones included.
    std::int64_t CountRequests(Uid asker, std::int64_t since) const;
    // Returns all requests that simulated players haven't answered yet.
    std::vector<Request> RequestsToSimulatedPlayers() const;

private:
    Database& database_;
    const Players& players_;
};

}  // namespace server
