#pragma once

#include <string>
#include <vector>

namespace braxel {

// Small records of this device, whoever plays. Each has an enciphered file of its own below
// "SaveData/Global".

struct GlobalSaveCommonData {
    std::vector<std::string> uploadedLogFileNameList;

    static constexpr const char* kFile = "Common";
    void Fields(auto&& field) { field("uploadedLogFileNameList", uploadedLogFileNameList); }
};

struct GlobalSaveVersionData {
    std::string nameVersion;
    int publishVersion = 1;
    std::string appVersion;
    std::string resVersion;
    int installVersionCount = 0;
    int firstUpdateStatus = 0;

    static constexpr const char* kFile = "Version";
    void Fields(auto&& field) {
        field("nameVersion", nameVersion);
        field("publishVersion", publishVersion);
        field("appVersion", appVersion);
        field("resVersion", resVersion);
        field("installVersionCount", installVersionCount);
        field("firstUpdateStatus", firstUpdateStatus);
    }
};

struct GlobalSaveMemoryRecoveryData {
    bool forceToLocaMemoryRecovery = false;

    static constexpr const char* kFile = "MemoryRecovery";
    void Fields(auto&& field) { field("forceToLocaMemoryRecovery", forceToLocaMemoryRecovery); }
};

class GlobalSaveDataMgr {
public:
    // The records as they were saved last; a missing or damaged file leaves its record at its defaults.
    static void LoadAll();
    static bool SaveAll();  // answers whether all could be written

    static inline GlobalSaveCommonData common;
    static inline GlobalSaveVersionData version;
    static inline GlobalSaveMemoryRecoveryData memoryRecovery;
};

}  // namespace braxel
