#pragma once

#include <cstdint>
#include <string>

namespace braxel {

enum class NetworkType { Unkown, Wifi, Carrier, Cable };

// Figures of the machine. What a desktop doesn't have reads as nothing: no notch, no carrier, no identifiers.
class Platform {
public:
    static constexpr std::int64_t diskFullThresh = 100 << 20;

    static float GetCPUUsage();  // percent since the last call, at first since the machine's start
    static float GetMEMUsage();  // MB that the program holds in memory
    static void GetVmUsage(std::int64_t& VmSize, std::int64_t& VmPeak);  // kB; 0 where unknown
    static int GetCpuCoreCount();  // the highest core's index; -1 where unknown
    static std::string GetCpuModel();

    static std::int64_t GetDeviceDiskSpace();  // of the disk that holds the player's data; 0 where unknown
    static std::int64_t GetDeviceDiskFreeSpace();
    static bool IsDiskFull(std::int64_t freeSpace = GetDeviceDiskFreeSpace());
    static bool CreateDirectory(const std::string& dirPath);

    static float GetRemainingBattery();  // percent; 100 without a battery
    static NetworkType GetNetworkType();
    static bool IsNetworkReachable() { return GetNetworkType() != NetworkType::Unkown; }
    static std::string GetSystemRegion();  // "US"; empty where none is set

    static void CopyTextToClipboard(const std::string& txt);
    static void QuitApp();
};

}  // namespace braxel
