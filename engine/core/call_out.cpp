#include "engine/core/call_out.h"

#include "engine/core/log.h"

namespace engine {

void ReportFailure(std::string_view callback, Ref<Tracked> context) {
    try {
        throw;
    } catch (const std::exception& error) {
        log::Write(log::Level::Error, fmt::format("{} failed: {}", callback, error.what()), context);
    } catch (...) {
        log::Write(log::Level::Error, fmt::format("{} failed with an unknown error", callback), context);
    }
}

}  // namespace engine
