#include "engine/core/log.h"

#include <cstdio>
#include <mutex>

namespace engine::log {
namespace {

std::recursive_mutex mutex;
std::function<void(const Line&)> currentSink;
Level printedLevel = Level::Info;

}  // namespace

void Write(Level level, std::string text, Ref<Tracked> context) {
    static constexpr const char* names[] = {"debug", "info", "warning", "error"};
    std::lock_guard lock(mutex);
    // Unlike fmt::print, fputs doesn't throw when the terminal is gone or the disk is full.
    if (level >= printedLevel)
        std::fputs(fmt::format("{}: {}\n", names[static_cast<int>(level)], text).c_str(), stderr);
    if (currentSink) currentSink({level, std::move(text), context});
}

void SetPrintedLevel(Level lowest) {
    std::lock_guard lock(mutex);
    printedLevel = lowest;
}

void SetSink(std::function<void(const Line&)> sink) {
    std::lock_guard lock(mutex);
    currentSink = std::move(sink);
}

}  // namespace engine::log
