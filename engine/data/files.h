#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// The client's folders. Tests set their own.
struct Folders {
    static Folders& Get();

    std::filesystem::path persistentData;  // private to the user
    std::filesystem::path cache;
    std::filesystem::path streamingAssets;
    std::filesystem::path data;  // the resource pack
};

// These functions throw an error that names the file and the reason.
std::string ReadFile(const std::filesystem::path& file);
// Atomic: the old content stays until the new one is complete. Creates the folder if it is missing.
void ReplaceFile(const std::filesystem::path& file, std::string_view content);
// Like ReplaceFile, but only the user can read the file.
void ReplacePrivateFile(const std::filesystem::path& file, std::string_view content);
// Like ReplacePrivateFile, for data that must not get lost: synced to disk, with a backup copy.
void KeepPrivateFile(const std::filesystem::path& file, std::string_view content);
std::filesystem::path CopyOf(const std::filesystem::path& keptFile);

}  // namespace engine
