#pragma once

#include <fmt/format.h>

#include <memory>
#include <stdexcept>

#include "protocol/message_table.h"
#include "server/app/game_world.h"
#include "server/net/connection.h"

// A game server's world without a network. Its clock is simulated.
class LocalWorld {
public:
    explicit LocalWorld(const std::string& database = ":memory:") : world(Settings(database)) {}

    // Answers a request in the same way as a server.
    template <class Reply, class Request>
    Reply Ask(server::Uid player, const Request& request) {
        server::Database::Transaction transaction(world.database);
        const auto [error, message] =
            world.requests.Answer({player, connection_.get()}, protodata::MessageId(*Request::descriptor()),
                                  request.SerializeAsString());
        if (error != server::kOk)
            throw std::runtime_error(
                fmt::format("{}: {}", Request::descriptor()->name(), protodata::Error_Name(error)));
        transaction.Commit();
        Reply reply;
        reply.ParseFromString(message);
        return reply;
    }
    void Work(const std::function<void()>& act) {
        server::Database::Transaction transaction(world.database);
        act();
        transaction.Commit();
        world.presence.DropUndelivered();
    }
    void Pass(int seconds) {
        now += seconds;
        for (const auto& regular : world.everySecond) Work(regular);
        for (const auto& act : world.TakeDue()) Work(act);
    }

    double now = 1'800'000'000;
    server::GameWorld world;

private:
    server::Options Settings(const std::string& database) {
        server::Options options;
        options.database = database;
        options.pack = PROJECT_DIR "/assets";
        options.beginnings = PROJECT_DIR "/server/beginnings.json";
        options.lines = PROJECT_DIR "/server/lines.json";
        options.games = PROJECT_DIR "/server/games.json";
        options.now = [this] { return now; };
        return options;
    }

    asio::io_context io_;
    std::shared_ptr<server::Connection> connection_ =
        std::make_shared<server::Connection>(asio::ip::tcp::socket(io_));
};
