#include "server/world/friendships.h"

#include "protocol/limits.h"
#include "server/world/games.h"

namespace server {

using protodata::FriendData;

Friendships::Friendships(Database& database, Players& players) : database_(database), players_(players) {
    database_.Do(R"(CREATE TABLE IF NOT EXISTS friends (
        player INTEGER, friend INTEGER, data BLOB, PRIMARY KEY (player, friend)) WITHOUT ROWID)");
    database_.Do("CREATE INDEX IF NOT EXISTS friends_by_friend ON friends (friend)");
    database_.Do(R"(CREATE TABLE IF NOT EXISTS friend_requests (
        asker INTEGER, asked INTEGER, PRIMARY KEY (asked, asker)) WITHOUT ROWID)");
    database_.Do("CREATE INDEX IF NOT EXISTS friend_requests_by_asker ON friend_requests (asker)");
    database_.AddColumn("friend_requests", "time", "INTEGER DEFAULT 0");
    database_.AddColumn("friend_requests", "refused", "INTEGER DEFAULT 0");
    players.onErased.push_back([this](Uid uid) {
        database_.Do("DELETE FROM friends WHERE player = ? OR friend = ?", uid, uid);
        database_.Do("DELETE FROM friend_requests WHERE asker = ? OR asked = ?", uid, uid);
    });
}

std::vector<Uid> Friendships::Of(Uid player) const {
    std::vector<Uid> friends;
    auto rows = database_.Ask("SELECT friend FROM friends WHERE player = ? ORDER BY friend", player);
    while (rows.Next()) friends.push_back(rows.Int(0));
    return friends;
}

int Friendships::Count(Uid player, int atMost) const {
    return static_cast<int>(database_.Number(
        "SELECT COUNT(*) FROM (SELECT 1 FROM friends WHERE player = ? AND friend > 0 LIMIT ?)", player,
        atMost));
}

bool Friendships::AreFriends(Uid player, Uid other) const {
    return database_.Ask("SELECT 1 FROM friends WHERE player = ? AND friend = ?", player, other).Next();
}

bool Friendships::HasRoom(Uid player) const {
    // Simulated players are friends with everybody who wants it.
    return !players_.IsReal(player) || Of(player).size() < protodata::kMaxFriends;
}

void Friendships::Connect(Uid player, Uid other) {
    constexpr const char* kInsert = "REPLACE INTO friends (player, friend, data) VALUES (?, ?, ?)";
    database_.Do(kInsert, player, other, FriendData());
    if (other != kBot) database_.Do(kInsert, other, player, FriendData());
    database_.Do(
        "DELETE FROM friend_requests WHERE (asker = ?1 AND asked = ?2) OR (asker = ?2 AND asked = ?1)",
        player, other);
}

void Friendships::Disconnect(Uid player, Uid other) {
    database_.Do("DELETE FROM friends WHERE (player = ?1 AND friend = ?2) OR (player = ?2 AND friend = ?1)",
                 player, other);
}

FriendData Friendships::RecordOf(Uid player, Uid other) const {
    auto rows = database_.Ask("SELECT data FROM friends WHERE player = ? AND friend = ?", player, other);
    return rows.Next() ? rows.Parse<FriendData>(0) : FriendData();
}

void Friendships::SaveRecord(Uid player, Uid other, const FriendData& record) {
    database_.Do("UPDATE friends SET data = ? WHERE player = ? AND friend = ?", record, player, other);
}

void Friendships::Ask(const Request& request) {
    database_.Do("REPLACE INTO friend_requests (asker, asked, time) VALUES (?, ?, ?)", request.asker,
                 request.asked, request.time);
}

void Friendships::Refuse(Uid asker, Uid asked) {
    database_.Do("UPDATE friend_requests SET refused = 1 WHERE asker = ? AND asked = ?", asker, asked);
}

bool Friendships::HasAsked(Uid asker, Uid asked) const {
    return database_
        .Ask("SELECT 1 FROM friend_requests WHERE asker = ? AND asked = ? AND NOT refused", asker, asked)
        .Next();
}

bool Friendships::WasRefused(Uid asker, Uid asked) const {
    return database_
        .Ask("SELECT 1 FROM friend_requests WHERE asker = ? AND asked = ? AND refused", asker, asked)
        .Next();
}

std::vector<Uid> Friendships::WaitingFor(Uid asked, int atMost) const {
    std::vector<Uid> askers;
    auto rows = database_.Ask(
        "SELECT asker FROM friend_requests WHERE asked = ? AND NOT refused ORDER BY time DESC LIMIT ?", asked,
        atMost);
    while (rows.Next()) askers.push_back(rows.Int(0));
    return askers;
}

std::vector<Uid> Friendships::AskedBy(Uid asker) const {
    std::vector<Uid> asked;
    auto rows = database_.Ask("SELECT asked FROM friend_requests WHERE asker = ? AND NOT refused", asker);
    while (rows.Next()) asked.push_back(rows.Int(0));
    return asked;
}

std::int64_t Friendships::CountRequests(Uid asker, std::int64_t since) const {
    return database_.Number("SELECT COUNT(*) FROM friend_requests WHERE asker = ? AND time > ?", asker,
                            since);
}

std::vector<Friendships::Request> Friendships::RequestsToSimulatedPlayers() const {
    std::vector<Request> requests;
    auto rows = database_.Ask(R"(SELECT asker, asked, time FROM friend_requests
        WHERE NOT refused AND asked IN (SELECT uid FROM simulated_players))");
    while (rows.Next()) requests.push_back({rows.Int(0), rows.Int(1), rows.Int(2)});
    return requests;
}

}  // namespace server
