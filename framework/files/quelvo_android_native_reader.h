#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/singleton.h"

namespace braxel {

// Reads the program's own files. Paths are relative to their folder, and can't leave it.
class QuelvoAndroidNativeReader : public VuvuSingleton<QuelvoAndroidNativeReader> {
public:
    bool IsFileExists(const std::string& path) const;
    std::string GetString(const std::string& path) const;  // empty for a missing file
    std::optional<std::string> GetBytes(const std::string& path) const;
    // Also returns the full path, whether or not the file exists.
    bool IsVideoFileExists(const std::string& path, std::string& fullPath) const;

    std::int64_t GetFreeDiskSpace() const;
};

}  // namespace braxel
