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
    Ref<Tracked> context;  // the object that the line is about, if given
};

// Can be called on any thread. Never log tokens, passwords, addresses or device ids.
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

// The sink receives every line in addition to the printed output, until it is replaced. Tests use it to read
// exact lines.
void SetSink(std::function<void(const Line&)> sink);

}  // namespace engine::log
