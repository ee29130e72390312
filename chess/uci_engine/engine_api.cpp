#include "chess/uci_engine/engine_api.h"

#include <memory>

#include "chess/uci_engine/engine.h"

namespace {

// There is one engine: the client uses a single id.
std::unique_ptr<uci_engine::Engine>& TheEngine() {
    static auto engine = std::make_unique<uci_engine::Engine>();
    return engine;
}

}  // namespace

void engine_initialize(std::int32_t, std::int32_t, std::int32_t, std::int32_t) {
    TheEngine() = std::make_unique<uci_engine::Engine>();
}

void engine_cmd(std::int32_t, char* command) {
    if (command) TheEngine()->Execute(command);
}

const char* engine_getSearchMessage(std::int32_t) {
    return TheEngine()->TakeMessages();
}

void engine_clearAllMessages(std::int32_t) {
    TheEngine()->ClearMessages();
}
