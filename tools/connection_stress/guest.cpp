#include "tools/connection_stress/guest.h"

#include <iterator>
#include <sstream>
#include <thread>

#include "tools/connection_stress/measures.h"

void Guest::Start() {
    Forget();
    program_.Start("connection_stress", {"play", (folder_ / "").string(), std::to_string(line.GatePort())});
}

void Guest::Kill() {
    program_.Kill();
    Forget();
}

Knowledge Guest::Close() {
    Tell("quit", 0);
    const double start = Now();
    while (!program_.HasEnded()) {
        Check(Now() - start < 20, "a client doesn't end");
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    Check(program_.Status() == 0, "a client has crashed while it was closed");
    Listen();
    const Knowledge last = seen;
    Forget();
    return last;
}

void Guest::Forget() {
    game = 0;
    seen = {};
    isIn = isOver = false;
}

void Guest::Tell(const char* what, std::int64_t opponent) const {
    program_.Tell(fmt::format("{} {}", what, opponent));
}

void Guest::Listen() {
    for (const std::string& text : program_.Listen()) Understand(text);
}

void Guest::Understand(const std::string& text) {
    std::istringstream words(text);
    std::string kind;
    words >> kind;
    Check(kind != "wrong", text);
    if (kind == "in") {
        words >> uid;
        isIn = true;
    } else if (kind == "at" || kind == "over") {
        words >> game >> seen.white >> seen.black >> seen.rest;
        isOver = kind == "over";
        seen.moves.assign(std::istream_iterator<std::string>(words), {});
    }
}
