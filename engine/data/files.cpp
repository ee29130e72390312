#include "engine/data/files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <system_error>

namespace engine {
namespace {

std::filesystem::path UserFolder(const char* variable, const char* belowHome) {
    constexpr const char* application = "chess-client";
    if (const char* folder = std::getenv(variable); folder && *folder) {
        return std::filesystem::path(folder) / application;
    }
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : "/tmp") / belowHome / application;
}

[[noreturn]] void Fail(const char* action, const std::filesystem::path& file) {
    throw std::system_error(errno, std::generic_category(),
                            fmt::format("can't {} {}", action, file.string()));
}

void Replace(const std::filesystem::path& file, std::string_view content, mode_t mode,
             bool survivesPowerCut = false) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    std::string temporary = file.string() + ".XXXXXX";
    const int descriptor = mkostemp(temporary.data(), O_CLOEXEC);
    if (descriptor < 0) Fail("write", file);
    bool written = fchmod(descriptor, mode) == 0;
    while (written && !content.empty()) {
        const ssize_t count = write(descriptor, content.data(), content.size());
        written = count >= 0 || errno == EINTR;
        if (count > 0) content.remove_prefix(static_cast<std::size_t>(count));
    }
    // Otherwise the new name could reach the disk before the content does.
    if (written && survivesPowerCut) written = fsync(descriptor) == 0;
    written = close(descriptor) == 0 && written;
    if (!written || rename(temporary.c_str(), file.c_str()) != 0) {
        const int reason = errno;
        unlink(temporary.c_str());
        errno = reason;
        Fail("write", file);
    }
}

}  // namespace

Folders& Folders::Get() {
    static Folders folders = [] {
        const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        const auto pack = program.parent_path() / "pack";
        return Folders{UserFolder("XDG_DATA_HOME", ".local/share"), UserFolder("XDG_CACHE_HOME", ".cache"),
                       pack / "StreamingAssets", pack};
    }();
    return folders;
}

std::string ReadFile(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) Fail("read", file);
    std::string content{std::istreambuf_iterator(stream), {}};
    if (stream.bad()) Fail("read", file);
    return content;
}

void ReplaceFile(const std::filesystem::path& file, std::string_view content) {
    Replace(file, content, 0644);
}

void ReplacePrivateFile(const std::filesystem::path& file, std::string_view content) {
    Replace(file, content, 0600);
}

void KeepPrivateFile(const std::filesystem::path& file, std::string_view content) {
    for (const auto& place : {file, CopyOf(file)}) Replace(place, content, 0600, true);
}

std::filesystem::path CopyOf(const std::filesystem::path& keptFile) {
    return keptFile.string() + ".copy";
}

}  // namespace engine
