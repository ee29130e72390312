#include "chess/ai/engine_library.h"

#include <dlfcn.h>

#include <filesystem>
#include <stdexcept>

#include "engine/core/log.h"

namespace braxel {

namespace {

constexpr std::int32_t ENGINEID = 0;
constexpr const char* STOCKFISH = "libstockfish";

template <class Function>
Function* Resolve(void* library, const char* name) {
    void* function = dlsym(library, name);
    if (!function) throw std::runtime_error(dlerror());
    return reinterpret_cast<Function*>(function);
}

}  // namespace

EngineLibrary::EngineLibrary() {
    try {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        // Never closed: the engine's threads run until the process ends.
        void* library = dlopen((folder / STOCKFISH).replace_extension("so").c_str(), RTLD_NOW | RTLD_LOCAL);
        if (!library) throw std::runtime_error(dlerror());
        const auto initialize = Resolve<void(std::int32_t, std::int32_t, std::int32_t, std::int32_t)>(
            library, "engine_initialize");
        const auto command = Resolve<void(std::int32_t, char*)>(library, "engine_cmd");
        getSearchMessage_ = Resolve<const char*(std::int32_t)>(library, "engine_getSearchMessage");
        clearAllMessages_ = Resolve<void(std::int32_t)>(library, "engine_clearAllMessages");
        initialize(ENGINEID, 0, 0, 0);
        command_ = command;
    } catch (const std::exception& error) {
        engine::log::Error("The chess engine cannot be used: {}", error.what());
    }
}

void EngineLibrary::Send(const std::string& command) {
    std::string text = command;
    if (command_) command_(ENGINEID, text.data());
}

std::string EngineLibrary::TakeOutput() {
    std::string output;
    while (const char* text = command_ ? getSearchMessage_(ENGINEID) : nullptr) {
        output += text;
        output += '\n';
    }
    return output;
}

void EngineLibrary::ClearOutput() {
    if (command_) clearAllMessages_(ENGINEID);
}

}  // namespace braxel
