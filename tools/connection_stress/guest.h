#pragma once

#include <sys/types.h>

#include <cstdint>
#include <string>
#include <vector>

#include "engine/testing/temp_folder.h"
#include "tools/connection_stress/faulty_line.h"

// What one side knows of a game.
struct Knowledge {
    std::vector<std::string> moves;
    std::int64_t white = 0, black = 0;  // seconds on the clocks

    // Clocks are read in whole seconds, here and there at different times.
    bool Agrees(const Knowledge& other) const;
    std::string Text() const;
};

// A client in a process of its own, behind a line of its own.
class Guest {
public:
    explicit Guest(std::uint16_t gamePort) : line(gamePort) { Start(); }
    ~Guest() { Kill(); }

    void Start();
    void Kill();

    void Tell(const char* what, std::int64_t opponent) const;
    void Listen();

    FaultyLine line;
    std::int64_t uid = 0;
    bool isIn = false;
    std::int64_t game = 0;
    Knowledge seen;
    bool isOver = false;

private:
    void Understand(const std::string& text);

    engine::TempFolder folder_;
    pid_t process_ = 0;
    int input_ = -1, output_ = -1;
    std::string text_;
};
