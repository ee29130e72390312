#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/singleton.h"

namespace braxel {

// Reads the files that come with the program; paths are relative to their folder and never lead out of it.
class QuelvoAndroidNativeReader : public VuvuSingleton<QuelvoAndroidNativeReader> {
public:
    bool IsFileExists(const std::string& path) const;
    std::string GetString(const std::string& path) const;  // empty for a missing file
    std::optional<std::string> GetBytes(const std::string& path) const;
    // Also gives the whole path, whether or not there is such a file.
    bool IsVideoFileExists(const std::string& path, std::string& fullPath) const;

    std::int64_t GetFreeDiskSpace() const;
};

}  // namespace braxel
