#include "server/presence.h"

#include <algorithm>
#include <utility>

#include "protocol/account.pb.h"

namespace server {

namespace {

// Nobody who comes back wants to hear more.
constexpr std::size_t kMostHeld = 500;

}  // namespace

void Presence::Enter(Uid uid, Connection& connection) {
    connection.signedIn = true;
    if (connection.replaced) return;
    auto& connections = players_[uid].connections;
    std::erase_if(connections, [](const auto& one) { return one.expired(); });
    for (const auto& one : connections) {
        if (one.lock().get() == &connection) return;
    }
    connections.push_back(connection.weak_from_this());
}

void Presence::TakeOver(Uid uid, Connection& connection) {
    for (const auto& one : players_[uid].connections) {
        const auto other = one.lock();
        if (!other || other.get() == &connection) continue;
        other->Send(0, protodata::Protocol::S2C_349_OTHER_DEVICE_LOGIN_NOTIFY, {});
        other->replaced = true;
    }
    players_[uid].connections.clear();
    connection.replaced = false;
    Enter(uid, connection);
}

void Presence::Leave(Connection& connection) {
    for (auto player = players_.begin(); player != players_.end();) {
        auto& [uid, state] = *player;
        const bool wasHere = !state.connections.empty();
        std::erase_if(state.connections, [&](const auto& one) {
            const auto other = one.lock();
            return !other || other.get() == &connection;
        });
        if (wasHere && state.connections.empty()) state.lost = now_();
        const bool gone = state.connections.empty() && !state.open && !state.holds;
        player = gone ? players_.erase(player) : std::next(player);
    }
}

void Presence::ForgetLost() {
    constexpr std::int64_t kLongestBreak = 120;
    std::erase_if(players_, [&](const auto& player) {
        return player.second.connections.empty() && player.second.lost + kLongestBreak <= now_();
    });
}

bool Presence::IsOnline(Uid uid) const {
    const auto player = players_.find(uid);
    return player != players_.end() && player->second.open;
}

std::int64_t Presence::AwayFor(Uid uid) const {
    const auto player = players_.find(uid);
    if (player != players_.end() && !player->second.connections.empty()) return 0;
    const std::int64_t lost = player != players_.end() ? player->second.lost : started_;
    return std::max<std::int64_t>(1, now_() - lost);
}

std::size_t Presence::Online() const {
    return static_cast<std::size_t>(
        std::ranges::count_if(players_, [](const auto& player) { return player.second.open; }));
}

std::vector<Uid> Presence::WhoIsOnline() const {
    std::vector<Uid> online;
    for (const auto& [uid, player] : players_) {
        if (player.open) online.push_back(uid);
    }
    return online;
}

std::vector<Uid> Presence::WhoCanBeTold() const {
    std::vector<Uid> players;
    for (const auto& [uid, player] : players_) players.push_back(uid);
    return players;
}

void Presence::Hold(Uid uid) {
    players_[uid].holds = true;
    // The login data hold what these told.
    players_[uid].held.clear();
}

void Presence::Release(Uid uid) {
    players_[uid].holds = false;
}

void Presence::Notify(Uid uid, const google::protobuf::Message& notification) {
    undelivered_.push_back(
        {uid, protodata::MessageId(*notification.GetDescriptor()), notification.SerializeAsString()});
}

void Presence::DeliverAll() {
    for (Notification& notification : std::exchange(undelivered_, {})) {
        const auto player = players_.find(notification.uid);
        if (player == players_.end()) continue;
        auto& held = player->second.held;
        if (held.size() >= kMostHeld) held.erase(held.begin());
        held.push_back(std::move(notification));
    }
    for (auto& [uid, player] : players_) {
        if (player.holds || player.connections.empty()) continue;
        for (const Notification& notification : std::exchange(player.held, {})) {
            for (const auto& one : player.connections) {
                if (const auto connection = one.lock())
                    connection->Send(0, notification.id, notification.payload);
            }
        }
    }
}

}  // namespace server
