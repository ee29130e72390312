#pragma once

#include <cstdint>

#include "chess/ai/thinking_engine.h"

namespace braxel {

// The engine in the shared library beside the executable. When it cannot be loaded, an error is logged and
// the engine never answers.
class EngineLibrary : public ThinkingEngine {
public:
    EngineLibrary();

    void Send(const std::string& command) override;
    std::string TakeOutput() override;
    void ClearOutput() override;

private:
    void (*command_)(std::int32_t eid, char* command) = nullptr;
    const char* (*getSearchMessage_)(std::int32_t eid) = nullptr;
    void (*clearAllMessages_)(std::int32_t eid) = nullptr;
};

}  // namespace braxel
