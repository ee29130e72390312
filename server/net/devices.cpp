#include "server/net/devices.h"

#include <openssl/sha.h>

#include <cstdlib>

namespace server {
namespace {

// By how much the number of a delayed request can be behind the latest one. It arrives over an old
// connection, which is closed after a minute of silence.
constexpr std::int32_t kMaxLate = 1000;
// The maximum difference between the saved number and the next request. Heartbeats use numbers, but aren't
// saved.
constexpr std::int32_t kMaxAhead = 1 << 20;
// The number of requests that a replaced device can send before it is told, and the number of such devices
// that are remembered. Both are small, so that the random start of a new client rarely matches one of them.
constexpr std::int32_t kMaxSince = 10'000;
constexpr int kMaxReplaced = 8;

// Returns by how much one number is ahead of the other, with wrap-around.
std::int32_t Ahead(std::int64_t number, std::int64_t of) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(number) - static_cast<std::uint32_t>(of));
}

// Returns a hash that identifies a request.
std::string Digest(const std::string& payload) {
    std::string digest(SHA256_DIGEST_LENGTH, '\0');
    SHA256(reinterpret_cast<const unsigned char*>(payload.data()), payload.size(),
           reinterpret_cast<unsigned char*>(digest.data()));
    return digest;
}

}  // namespace

Devices::Devices(Database& database) : database_(database) {
    database_.Do(R"(CREATE TABLE IF NOT EXISTS answers (
        uid INTEGER PRIMARY KEY, client_message_id INTEGER, message_id INTEGER, payload BLOB, reply BLOB))");
    database_.AddColumn("answers", "error", "INTEGER DEFAULT 0");
    database_.Do("CREATE TABLE IF NOT EXISTS replaced_devices (uid INTEGER, client_message_id INTEGER)");
    database_.Do("CREATE INDEX IF NOT EXISTS replaced_devices_of ON replaced_devices (uid)");
}

std::optional<std::int32_t> Devices::LastOf(Uid player) const {
    if (const auto passed = passed_.find(player); passed != passed_.end()) return passed->second;
    auto saved = database_.Ask("SELECT client_message_id FROM answers WHERE uid = ?", player);
    return saved.Next() ? std::optional(static_cast<std::int32_t>(saved.Int(0))) : std::nullopt;
}

void Devices::Save(Uid player, std::int32_t clientMessageId, std::int32_t messageId,
                   const std::string& digest, const Reply& reply) {
    database_.Do(R"(REPLACE INTO answers (uid, client_message_id, message_id, payload, error, reply)
        VALUES (?, ?, ?, ?, ?, ?))",
                 player, clientMessageId, messageId, digest, reply.error, reply.message);
    passed_.erase(player);
}

Devices::Origin Devices::OriginOf(Uid player, std::int32_t clientMessageId) const {
    const auto last = LastOf(player);
    if (!last) return Origin::Unknown;
    const std::int32_t ahead = Ahead(clientMessageId, *last);
    if (ahead >= 0 && ahead <= kMaxAhead) return Origin::Playing;
    if (ahead < 0 && ahead >= -kMaxLate) return Origin::Late;
    auto replaced = database_.Ask("SELECT client_message_id FROM replaced_devices WHERE uid = ?", player);
    while (replaced.Next()) {
        if (std::abs(std::int64_t{Ahead(clientMessageId, replaced.Int(0))}) <= kMaxSince)
            return Origin::Replaced;
    }
    return Origin::Unknown;
}

void Devices::SignIn(Uid player, std::int32_t clientMessageId) {
    const Origin origin = OriginOf(player, clientMessageId);
    if (origin == Origin::Playing) return;
    if (const auto last = LastOf(player); last && origin != Origin::Late) {
        database_.Do("INSERT INTO replaced_devices (uid, client_message_id) VALUES (?, ?)", player, *last);
        // Checks whether this device was replaced earlier.
        auto replaced =
            database_.Ask("SELECT rowid, client_message_id FROM replaced_devices WHERE uid = ?", player);
        std::vector<std::int64_t> back;
        while (replaced.Next()) {
            if (std::abs(std::int64_t{Ahead(clientMessageId, replaced.Int(1))}) <= kMaxSince)
                back.push_back(replaced.Int(0));
        }
        for (const std::int64_t row : back) database_.Do("DELETE FROM replaced_devices WHERE rowid = ?", row);
        database_.Do(R"(DELETE FROM replaced_devices WHERE uid = ?1 AND rowid NOT IN (
            SELECT rowid FROM replaced_devices WHERE uid = ?1 ORDER BY rowid DESC LIMIT ?2))",
                     player, kMaxReplaced);
    }
    Save(player, clientMessageId, 0, {}, {});
}

std::optional<Reply> Devices::FirstReplyTo(Uid player, const Connection::Request& request) const {
    auto last = database_.Ask(R"(SELECT error, reply FROM answers
        WHERE uid = ? AND client_message_id = ? AND message_id = ? AND payload = ?)",
                              player, request.clientMessageId, request.messageId, Digest(request.payload));
    if (!last.Next()) return std::nullopt;
    return Reply{static_cast<Error>(last.Int(0)), std::string(last.Text(1))};
}

void Devices::Keep(Uid player, const Connection::Request& request, const Reply& reply) {
    Save(player, request.clientMessageId, request.messageId, Digest(request.payload), reply);
}

void Devices::Forget(Uid player) {
    database_.Do("DELETE FROM answers WHERE uid = ?", player);
    database_.Do("DELETE FROM replaced_devices WHERE uid = ?", player);
    passed_.erase(player);
}

}  // namespace server
