#pragma once

#include <string>

namespace braxel {

enum class VersionNumberType { APP, Res };
enum class VersionPublishType { debug, dev, pre, pub };

// The version of this build, and how often it was started before.
class VersionData {
public:
    static inline std::string appName;
    static inline VersionPublishType publishType = VersionPublishType::debug;
    static inline int installTimes = 0;

    static const std::string& GetVersionNumber(VersionNumberType type);
    static void SetVersionNumber(VersionNumberType type, std::string number);
    static std::string GetVersionText();
    static int GetVersionNumberByIndex(VersionNumberType type, int index);  // 0 if there is no such number
    static std::string GetVersionNumberWithTopN(VersionNumberType type, int topN);  // "1.2" of "1.2.3" for 2

    // Returns -1, 0 or 1. A version with fewer parts is smaller. The comparison ends at the first part that
    // isn't a number.
    static int CompareVersion(const std::string& first, const std::string& second);

    static bool IsDevelopVersion() { return publishType == VersionPublishType::debug; }
    static bool IsReleasePublishType() { return publishType >= VersionPublishType::pre; }
    static bool IsFirstInstall() { return installTimes < 1; }

    // The following values are kept in the global save, which is only written when they change.
    static int FirstUpdateStatus();
    static void SaveFirstUpdateStatus(int value);
    static void SaveAppName();
    static void SavePublishType();
    static void SaveVersionNumber(VersionNumberType type);
    static void SaveInstallTimes();

    // Counts this start. Begins again at 0 if the build has changed.
    static void ResetByGlobalSave();
    static void WriteVersionsToGlobalSave();
};

}  // namespace braxel
