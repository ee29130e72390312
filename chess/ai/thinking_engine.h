#pragma once

#include <string>

namespace braxel {

// A chess engine with a UCI interface. It searches on threads of its own.
class ThinkingEngine {
public:
    virtual ~ThinkingEngine() = default;

    virtual void Send(const std::string& command) = 0;
    // The output lines since the last call, each ended by a line break.
    virtual std::string TakeOutput() = 0;
    virtual void ClearOutput() = 0;
};

}  // namespace braxel
