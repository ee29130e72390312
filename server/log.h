#pragma once

#include <fmt/format.h>

#include <cstdio>

namespace server {

// One line on the console. Tokens, device ids, addresses and names of players have no place in it.
template <class... Values>
void Log(fmt::format_string<Values...> text, Values&&... values) {
    fmt::print(stderr, "server: {}\n", fmt::format(text, std::forward<Values>(values)...));
}

}  // namespace server
