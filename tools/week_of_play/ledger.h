#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

// What one player has done, until the server is seen to have it.
class Ledger {
public:
    explicit Ledger(std::filesystem::path world) : world_(std::move(world)) {}

    void Say(const std::string& text) { words_[text] = true; }  // no two messages are the same
    void Move(std::int64_t game, std::size_t number, const std::string& move);
    // What was said so far may have been lost with the program, but must not come twice.
    void ForgiveWords();

    // What isn't there exactly once. Begins anew.
    std::vector<std::string> Settle();

private:
    struct OwnMove {
        std::int64_t game;
        std::size_t number;
        std::string move;
    };
    const std::filesystem::path world_;
    std::map<std::string, bool> words_;  // whether it has to be there
    std::vector<OwnMove> moves_;
};

// Whether games take more time from their players than passes while they can move.
class FairClocks {
public:
    explicit FairClocks(std::filesystem::path world) : world_(std::move(world)) {}

    // Those that do; none for a fair server. `now` is its time, and `passed` the seconds since the last call
    // in which it was there.
    std::string Check(std::int64_t now, double passed);

private:
    struct Clocks {
        std::int64_t white = 0, black = 0;  // seconds
    };
    const std::filesystem::path world_;
    std::map<std::int64_t, Clocks> running_;
};
