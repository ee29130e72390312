#pragma once

#include <string>
#include <vector>

#include "framework/device/permission_mgr.h"

namespace braxel {

// Small records for this device, independent of the player. Each has its own encrypted file in
// "SaveData/Global".

struct GlobalSaveCommonData {
    std::vector<std::string> uploadedLogFileNameList;
    EnumRequestTime CameraRequestTime{}, MicrophoneRequestTime{}, PhotoRequestTime{},
        NotificationRequestTime{}, PhoneStateRequestTime{}, LBSRequestTime{};

    static constexpr const char* kFile = "Common";
    void Fields(auto&& field) {
        field("uploadedLogFileNameList", uploadedLogFileNameList);
        field("CameraRequestTime", CameraRequestTime);
        field("MicrophoneRequestTime", MicrophoneRequestTime);
        field("PhotoRequestTime", PhotoRequestTime);
        field("NotificationRequestTime", NotificationRequestTime);
        field("PhoneStateRequestTime", PhoneStateRequestTime);
        field("LBSRequestTime", LBSRequestTime);
    }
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

struct DynamicDownloadData {
    std::string pathName;
    int resType = 0;
    std::string tag;
    float curSize = 0, totalSize = 0;
    std::string errCode;
};

struct GlobalSaveDynamicDownloadData {
    std::vector<DynamicDownloadData> unFinishedSingleTasks, unFinishedDirTasks;

    static constexpr const char* kFile = "DynamicDownload";
    void Fields(auto&& field) {
        field("unFinishedSingleTasks", unFinishedSingleTasks);
        field("unFinishedDirTasks", unFinishedDirTasks);
    }
};

class GlobalSaveDataMgr {
public:
    // Loads the saved records. If a file is missing or damaged, its record has the default values.
    static void LoadAll();
    static bool SaveAll();  // returns whether all were written
    template <class Record>
    static bool Save(Record& record);  // one of the records below

    static inline GlobalSaveCommonData common;
    static inline GlobalSaveVersionData version;
    static inline GlobalSaveMemoryRecoveryData memoryRecovery;
    static inline GlobalSaveDynamicDownloadData dynamicDownload;
};

}  // namespace braxel
