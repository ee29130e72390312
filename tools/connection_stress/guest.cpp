#include "tools/connection_stress/guest.h"

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <iterator>
#include <sstream>

#include "tools/connection_stress/measures.h"
#include "tools/server_process/server_process.h"

void Guest::Start() {
    int toClient[2], fromClient[2];
    Check(pipe2(toClient, O_CLOEXEC) == 0 && pipe2(fromClient, O_CLOEXEC) == 0, "no pipes");
    process_ = StartProgram("connection_stress",
                            {"--play", (folder_ / "").string(), std::to_string(line.GatePort())}, toClient[0],
                            fromClient[1]);
    close(toClient[0]);
    close(fromClient[1]);
    input_ = toClient[1];
    output_ = fromClient[0];
    fcntl(output_, F_SETFL, O_NONBLOCK);
}

void Guest::Kill() {
    if (process_ == 0) return;
    KillProgram(process_);
    Forget();
}

Knowledge Guest::Close() {
    Tell("quit", 0);
    const double start = Now();
    while (waitpid(process_, nullptr, WNOHANG) == 0) {
        Check(Now() - start < 15, "a client doesn't end");
        usleep(1000);
    }
    process_ = 0;
    Listen();
    Knowledge last = seen;
    Forget();
    return last;
}

void Guest::Forget() {
    close(input_);
    close(output_);
    text_.clear();
    game = 0;
    seen = {};
    isIn = isOver = false;
}

void Guest::Tell(const char* what, std::int64_t opponent) const {
    const std::string command = fmt::format("{} {}\n", what, opponent);
    Check(write(input_, command.data(), command.size()) > 0, "a client has gone");
}

void Guest::Listen() {
    char buffer[4096];
    for (ssize_t size = 0; (size = read(output_, buffer, sizeof buffer)) > 0;) text_.append(buffer, size);
    for (std::size_t end = 0; (end = text_.find('\n')) != std::string::npos; text_.erase(0, end + 1)) {
        Understand(text_.substr(0, end));
    }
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
