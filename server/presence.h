#pragma once

#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "server/net/connection.h"
#include "server/requests.h"

namespace server {

// Which players are connected, and the way to them for notifications.
class Presence {
public:
    // A request of the player has come over this connection.
    void Enter(Uid uid, Connection& connection);
    // The player has signed in here: other devices that play this account are told and left out.
    void TakeOver(Uid uid, Connection& connection);
    void Leave(Connection& connection);

    // A player whose client is in the background counts as away.
    void SetOpen(Uid uid, bool open) { players_[uid].open = open; }
    bool IsOnline(Uid uid) const;
    std::size_t Online() const;

    // Between fetching its login data and having applied them a client loses notifications: they wait.
    void Hold(Uid uid);
    void Release(Uid uid);

    // Sends a notification once the request at hand has been answered.
    void Notify(Uid uid, const google::protobuf::Message& notification);
    void DeliverAll();
    void DropUndelivered() { undelivered_.clear(); }

private:
    struct Notification {
        Uid uid;
        int id;
        std::string payload;
    };
    struct Player {
        std::vector<std::weak_ptr<Connection>> connections;
        bool open = true;
        bool holds = false;
        std::vector<Notification> held;
    };

    void Deliver(const Notification& notification);

    std::map<Uid, Player> players_;
    std::vector<Notification> undelivered_;
};

}  // namespace server
