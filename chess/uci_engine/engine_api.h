// The whole interface of the chess engine: UCI text in, UCI text out. The client resolves these functions by
// name in the shared library, so any library that has them can take its place.
#pragma once

#include <cstdint>

#define ENGINE_API __attribute__((visibility("default")))

extern "C" {

// Starts the engine, or resets a running one. The arguments are ignored: strength and threads are set by
// "setoption" commands.
ENGINE_API void engine_initialize(std::int32_t eid, std::int32_t coreNumber, std::int32_t skillLevel,
                                  std::int32_t nnueMode);

// Executes one UCI command line. "go" returns immediately and searches in the background. "stop" returns when
// the search has ended and its "bestmove" line can be fetched.
ENGINE_API void engine_cmd(std::int32_t eid, char* command);

// Returns the output since the last call, in lines separated by "\n", or null if there is none. The text
// belongs to the library and is valid until the next call.
ENGINE_API const char* engine_getSearchMessage(std::int32_t eid);

// Drops all output that has not been fetched.
ENGINE_API void engine_clearAllMessages(std::int32_t eid);
}
