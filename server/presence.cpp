#include "server/presence.h"

#include "protocol/account.pb.h"

namespace server {

void Presence::Enter(Uid uid, Connection& connection) {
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
        std::erase_if(player->second.connections, [&](const auto& one) {
            const auto other = one.lock();
            return !other || other.get() == &connection;
        });
        // What is held belongs to a login that may still be completed over a new connection.
        const bool gone = player->second.connections.empty() && !player->second.holds;
        player = gone ? players_.erase(player) : std::next(player);
    }
}

bool Presence::IsOnline(Uid uid) const {
    const auto player = players_.find(uid);
    return player != players_.end() && player->second.open && !player->second.connections.empty();
}

std::size_t Presence::Online() const {
    return static_cast<std::size_t>(std::count_if(
        players_.begin(), players_.end(), [&](const auto& player) { return IsOnline(player.first); }));
}

void Presence::Hold(Uid uid) {
    players_[uid].holds = true;
    // The login data hold what these told.
    players_[uid].held.clear();
}

void Presence::Release(Uid uid) {
    Player& player = players_[uid];
    player.holds = false;
    for (Notification& notification : std::exchange(player.held, {}))
        undelivered_.push_back(std::move(notification));
}

void Presence::Notify(Uid uid, const google::protobuf::Message& notification) {
    undelivered_.push_back(
        {uid, protodata::MessageId(*notification.GetDescriptor()), notification.SerializeAsString()});
}

void Presence::DeliverAll() {
    for (const Notification& notification : std::exchange(undelivered_, {})) Deliver(notification);
}

void Presence::Deliver(const Notification& notification) {
    const auto player = players_.find(notification.uid);
    if (player == players_.end()) return;
    if (player->second.holds) {
        player->second.held.push_back(notification);
        return;
    }
    for (const auto& one : player->second.connections) {
        if (const auto connection = one.lock()) connection->Send(0, notification.id, notification.payload);
    }
}

}  // namespace server
