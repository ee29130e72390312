#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/ref.h"

namespace engine::log {

enum class Level { Debug, Info, Warning, Error };

struct Line {
    Level level;
    std::string text;
    Ref<Tracked> context;  // what the line is about, where the writer named it
};

// Any thread. Never put a token, password, address or device id into a line.
void Write(Level level, std::string text, Ref<Tracked> context = {});

template <class... Args>
void Debug(fmt::format_string<Args...> format, Args&&... args) {
    Write(Level::Debug, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args) {
    Write(Level::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> format, Args&&... args) {
    Write(Level::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> format, Args&&... args) {
    Write(Level::Error, fmt::format(format, std::forward<Args>(args)...));
}

// Lines below this level are not printed. A sink still gets them.
void SetPrintedLevel(Level lowest);

// Receives every line besides the printed output, until it is replaced; tests read exact lines this way.
void SetSink(std::function<void(const Line&)> sink);

}  // namespace engine::log
