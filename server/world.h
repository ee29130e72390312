#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "server/accounts/players.h"
#include "server/accounts/secrets.h"
#include "server/presence.h"
#include "server/requests.h"
#include "server/storage/database.h"
#include "server/tables.h"

namespace server {

struct Options {
    std::string address = "127.0.0.1";
    // 0 takes any free port.
    std::uint16_t gatePort = 2222;
    std::uint16_t gamePort = 2223;
    std::string database = ":memory:";
    // The clients' resource pack: configuration tables, the gate's token and made-up outside accounts.
    std::filesystem::path pack;
    // The people and games that a new world starts with.
    std::filesystem::path world;
    // Public ids of the players whose developer commands are obeyed.
    std::set<std::string> developers;
    std::function<std::int64_t()> now;
};

// What the areas of the game share.
struct World {
    explicit World(const Options& options);

    Database database;
    Tables tables;
    Requests requests;
    Presence presence;
    Players players;
    OutsideAccounts outsideAccounts;
    std::set<std::string> developers;
    std::function<std::int64_t()> now;  // Unix seconds

    // Called about once a second, each in a transaction of its own.
    std::vector<std::function<void()>> everySecond;
};

// One function for each group of requests; each lies in the folder of its area.
void AnswerConnection(World& world);
void AnswerSignIn(World& world);
void AnswerProfile(World& world);

}  // namespace server
