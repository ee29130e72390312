#pragma once

#include <cstdint>
#include <string>

#include "framework/local_player.h"
#include "framework/singleton.h"

namespace braxel {

// Usage events. They are dropped until FireBaseMgr has started the service.
class AnalyticMgr : public VuvuSingleton<AnalyticMgr> {
public:
    void LogLogin();
    void LogAppOpen();
    void LogEvent(const std::string& name, const std::string& parameterName, std::int64_t parameterValue);

    // Only logs events for the path that the player has chosen.
    static void LogTutorialEvent(TutorialPathType pathType, int stepReached);
    static void LogTutorialEvent(const std::string& levelIdentifier, int stepReached);
};

}  // namespace braxel
