// Carries out UCI commands: keeps the position and the options, runs the search in the background and
// collects its output.
#pragma once

#include <atomic>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

#include "chess/uci_engine/search.h"
#include "chess/uci_engine/strength.h"

namespace uci_engine {

class Engine {
public:
    ~Engine() { Stop(); }

    // Accepts "setoption", "position", "go" and "stop". A new position or search ends the running one and
    // drops its output.
    void Execute(std::string_view command);

    // Returns the output since the last call, or null if there is none. The text is valid until the next
    // call.
    const char* TakeMessages();
    void ClearMessages();

private:
    void SetOption(std::string_view arguments);
    void SetPosition(std::string_view arguments);
    void Go(std::string_view arguments);
    // Clients send the position without the moves before it. Adds those moves if the last game of a player
    // with a handicap continues, so that such players take back, and don't move a piece to and fro.
    Game RememberMoves(const Game& game) const;
    void Stop();
    void DropOldSearch();

    // The input of a search. Options that change during a search apply to the next one.
    struct Task {
        Game game;
        SearchLimits limits;
        int threads = 1;
        // Limits the strength; empty for full strength.
        std::optional<int> elo;
    };
    void Think(const Task& task);
    Move FindBest(const Task& task);
    void Write(std::string_view line);

    std::optional<Game> game_;
    Game handicappedGame_;  // the last game in which a player with a handicap was asked for a move
    int threads_ = 1;
    bool limitStrength_ = false;
    int elo_ = Strength::kStrongest;

    std::atomic<bool> stop_ = false;
    std::thread search_;
    bool hasSearched_ = false;

    std::mutex messageMutex_;
    std::string messages_;
    std::string takenMessages_;
};

}  // namespace uci_engine
