#pragma once

#include <string>

namespace protodata {

// Passes protobuf's log lines to `write` instead of printing them. Call it once.
void RedirectProtobufLog(void (*write)(const std::string& line));

}  // namespace protodata
