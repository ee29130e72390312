#pragma once

#include <asio.hpp>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <random>
#include <string>
#include <thread>
#include <vector>

#include "tools/crowd/line.h"

// Load generator: normal clients that repeat an activity.
class Crowd {
public:
    using Activity = asio::awaitable<void> (*)(Line&, std::mt19937&);
    struct Answer {
        std::int32_t message;  // the type of the reply or notification
        double milliseconds;
    };

    // Each client signs in with its device id, or as a new player if that is empty.
    Crowd(std::vector<std::string> devices, std::uint16_t port, Activity activity);
    ~Crowd();

    // Waits until all clients have signed in or lost their connections.
    void AwaitSignIns() const;
    // Returns all answers of the next `seconds`, the fastest first.
    std::vector<Answer> Measure(int seconds);
    void End() { isOver_ = true; }
    int Lost() const { return lost_; }

private:
    asio::awaitable<void> Play(std::uint32_t number);
    std::vector<Answer> TakeAnswers();

    const std::vector<std::string> devices_;
    const std::uint16_t port_;
    const Activity activity_;
    asio::io_context io_;
    std::thread thread_;
    std::atomic<int> signedIn_ = 0, lost_ = 0;
    std::atomic<bool> isOver_ = false;
    std::mutex mutex_;
    std::vector<Answer> answers_;
};

// Returns the milliseconds within which this share of the answers has arrived.
double Percentile(const std::vector<Crowd::Answer>& answers, double share);

// An activity with about one request per second.
asio::awaitable<void> AskSomething(Line& line, std::mt19937& random);
