#include "framework/device/platform.h"

#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/app/app.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/platform/platform.h"
#include "engine/ui/clipboard.h"

namespace braxel {
namespace {

namespace fs = std::filesystem;

// Returns the value after a label such as "VmSize:", or 0 if the file doesn't contain it.
std::int64_t Labelled(const char* file, const std::string& label) {
    std::ifstream stream(file);
    for (std::string word; stream >> word;) {
        std::int64_t value = 0;
        if (word == label && stream >> value) return value;
    }
    return 0;
}

std::string FirstLine(const fs::path& file) {
    std::ifstream stream(file);
    std::string line;
    std::getline(stream, line);
    return line;
}

fs::space_info Disk() {
    std::error_code unknown;
    fs::path folder = engine::Folders::Get().persistentData;
    while (!fs::exists(folder, unknown) && folder.has_relative_path()) folder = folder.parent_path();
    const fs::space_info space = fs::space(folder, unknown);
    return unknown ? fs::space_info{} : space;
}

}  // namespace

float Platform::GetCPUUsage() {
    static std::int64_t lastBusy = 0, lastIdle = 0;
    std::istringstream line(FirstLine("/proc/stat"));
    std::string label;
    std::int64_t user, nice, system, idle, waiting, interrupts, softInterrupts, stolen;
    if (!(line >> label >> user >> nice >> system >> idle >> waiting >> interrupts >> softInterrupts >>
          stolen)) {
        return 0;
    }
    const std::int64_t busy = user + nice + system + waiting + interrupts + softInterrupts + stolen;
    const std::int64_t worked = busy - std::exchange(lastBusy, busy);
    const std::int64_t total = worked + idle - std::exchange(lastIdle, idle);
    return total == 0 ? 0 : static_cast<float>(worked) * 100 / static_cast<float>(total);
}

float Platform::GetMEMUsage() {
    return static_cast<float>(Labelled("/proc/self/status", "VmRSS:")) / 1024;
}

void Platform::GetVmUsage(std::int64_t& VmSize, std::int64_t& VmPeak) {
    VmSize = Labelled("/proc/self/status", "VmSize:");
    VmPeak = Labelled("/proc/self/status", "VmPeak:");
}

int Platform::GetCpuCoreCount() {
    const std::string range = FirstLine("/sys/devices/system/cpu/present");
    const auto dash = range.find('-');
    int highest = -1;
    if (dash != range.npos) std::from_chars(&range[dash] + 1, range.data() + range.size(), highest);
    return highest;
}

std::string Platform::GetCpuModel() {
    std::ifstream stream("/proc/cpuinfo");
    std::string model;
    for (std::string line; std::getline(stream, line);) {
        if (line.find("Hardware") == line.npos) continue;
        std::istringstream words(line);
        while (words >> model) {
        }
    }
    return model;
}

std::int64_t Platform::GetDeviceDiskSpace() {
    return static_cast<std::int64_t>(Disk().capacity);
}

std::int64_t Platform::GetDeviceDiskFreeSpace() {
    return static_cast<std::int64_t>(Disk().available);
}

bool Platform::IsDiskFull(std::int64_t freeSpace) {
    return freeSpace >= 1 && freeSpace < diskFullThresh;
}

bool Platform::CreateDirectory(const std::string& dirPath) {
    std::error_code ignored;
    fs::create_directories(dirPath, ignored);
    return fs::is_directory(dirPath, ignored);
}

float Platform::GetRemainingBattery() {
    std::error_code none;
    for (const auto& supply : fs::directory_iterator("/sys/class/power_supply", none)) {
        const std::string capacity = FirstLine(supply.path() / "capacity");
        if (!capacity.empty()) return static_cast<float>(std::atoi(capacity.c_str()));
    }
    return 100;
}

NetworkType Platform::GetNetworkType() {
    std::error_code none;
    for (const auto& device : fs::directory_iterator("/sys/class/net", none)) {
        if (device.path().filename() == "lo" || FirstLine(device.path() / "operstate") == "down") continue;
        return fs::exists(device.path() / "wireless", none) ? NetworkType::Wifi : NetworkType::Cable;
    }
    return NetworkType::Unkown;
}

std::string Platform::GetSystemRegion() {
    for (const char* variable : {"LC_ALL", "LANG"}) {
        const char* set = std::getenv(variable);
        const std::string locale = set ? set : "";
        if (const auto line = locale.find('_'); line != locale.npos) return locale.substr(line + 1, 2);
    }
    return {};
}

void Platform::CopyTextToClipboard(const std::string& txt) {
    engine::SetClipboard(txt);
}

PermissionState Platform::HasPermission(PermissionType permissionType) {
    using Permission = engine::LocalNotifications::Permission;
    if (permissionType != PermissionType::Notification) return PermissionState::Authorized;
    switch (engine::Platform::Get().notifications->GetPermission()) {
        case Permission::Allowed:
            return PermissionState::Authorized;
        case Permission::Denied:
        case Permission::DeniedForGood:
            return PermissionState::Denied;
        default:
            return PermissionState::NotDetermined;
    }
}

void Platform::RequestPermission(PermissionType permissionType) {
    if (permissionType == PermissionType::Notification) {
        engine::Platform::Get().notifications->AskPermission();
    }
}

void Platform::OpenPermissionSetting() {
    engine::Platform::Get().push->OpenSettings();
}

void Platform::DoVibrate() {
    engine::Platform::Get().haptics.Play(engine::Haptics::Pattern::Selection);
}

bool Platform::SavePhotoToAlbum(const std::string& file) {
    const char* home = std::getenv("HOME");
    if (!home) return false;
    try {
        const fs::path album = fs::path(home) / "Pictures/Screenshots";
        engine::ReplaceFile(album / fs::path(file).filename(), engine::ReadFile(file));
        return true;
    } catch (const std::exception& error) {
        engine::log::Warning("can't save the screenshot: {}", error.what());
        return false;
    }
}

void Platform::QuitApp() {
    engine::App::Get().Quit();
}

}  // namespace braxel
