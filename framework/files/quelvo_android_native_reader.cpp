#include "framework/files/quelvo_android_native_reader.h"

#include "framework/device/platform.h"
#include "framework/files/io_utils.h"
#include "framework/files/res_path_utils.h"

namespace braxel {
namespace {

std::string FullPath(const std::string& path) {
    return ResPathUtils::GetStreamingAssetPath() + path;
}

bool StaysInside(const std::string& path) {
    const auto relative = std::filesystem::path(path).lexically_normal();
    return !relative.empty() && relative.is_relative() && *relative.begin() != "..";
}

}  // namespace

bool QuelvoAndroidNativeReader::IsFileExists(const std::string& path) const {
    return StaysInside(path) && IOUtils::ExistsFile(FullPath(path));
}

std::string QuelvoAndroidNativeReader::GetString(const std::string& path) const {
    return GetBytes(path).value_or("");
}

std::optional<std::string> QuelvoAndroidNativeReader::GetBytes(const std::string& path) const {
    if (!StaysInside(path)) return {};
    return IOUtils::ReadFileBytes(FullPath(path));
}

bool QuelvoAndroidNativeReader::IsVideoFileExists(const std::string& path, std::string& fullPath) const {
    fullPath = path.empty() ? "" : FullPath(path);
    return IsFileExists(path);
}

std::int64_t QuelvoAndroidNativeReader::GetFreeDiskSpace() const {
    return Platform::GetDeviceDiskFreeSpace();
}

}  // namespace braxel
