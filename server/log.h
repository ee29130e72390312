#pragma once

#include <fmt/format.h>

#include <string>

namespace server {

// One line on the console. Past some hundred lines a minute the rest is only counted: who wants to could fill
// a disk.
void LogLine(const std::string& line);

// Tokens, device ids, addresses and names of players have no place in it.
template <class... Values>
void Log(fmt::format_string<Values...> text, Values&&... values) {
    LogLine(fmt::format(text, std::forward<Values>(values)...));
}

}  // namespace server
