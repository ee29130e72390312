#pragma once

#include <exception>
#include <string_view>
#include <utility>

#include "engine/core/ref.h"

namespace engine {

// Logs the current exception, which has ended one callback.
void ReportFailure(std::string_view callback, Ref<Tracked> context = {});

// Runs game code from engine code. An exception ends only this callback. Returns whether it ran to its end.
template <class F>
bool CallOut(std::string_view callback, Ref<Tracked> context, F&& function) {
    try {
        std::forward<F>(function)();
        return true;
    } catch (...) {
        ReportFailure(callback, context);
        return false;
    }
}

}  // namespace engine
