#include "framework/services/analytic_mgr.h"

#include "engine/core/log.h"
#include "engine/platform/platform.h"
#include "framework/services/fire_base_mgr.h"

namespace braxel {
namespace {

struct PathNames {
    const char* path;
    const char* inEvents;
};
constexpr PathNames kPathNames[] = {{"None", ""}, {"Pvp", "PvP"}, {"Puzzles", "Puzzle"}, {"Learn", "Map"}};

const PathNames& NamesOf(TutorialPathType path) {
    return kPathNames[static_cast<int>(path)];
}

}  // namespace

void AnalyticMgr::LogLogin() {
    if (FireBaseMgr::Instance().IsFirebaseReady()) engine::Platform::Get().analytics->Log("login");
}

void AnalyticMgr::LogAppOpen() {
    if (FireBaseMgr::Instance().IsFirebaseReady()) engine::Platform::Get().analytics->Log("app_open");
}

void AnalyticMgr::LogEvent(const std::string& name, const std::string& parameterName,
                           std::int64_t parameterValue) {
    if (!FireBaseMgr::Instance().IsFirebaseReady()) return;
    engine::Platform::Get().analytics->Log(name, std::pair(parameterName, parameterValue));
}

void AnalyticMgr::LogTutorialEvent(TutorialPathType pathType, int stepReached) {
    const TutorialPathType current = LocalPlayer::Get().tutorialPath;
    if (pathType != current) {
        engine::log::Debug(
            "#AnalyticMgr# Trying to log tutorial event for wrong path type. "
            "Current path type is {}, trying to log for {}",
            NamesOf(current).path, NamesOf(pathType).path);
        return;
    }
    LogTutorialEvent(NamesOf(pathType).inEvents, stepReached);
}

void AnalyticMgr::LogTutorialEvent(const std::string& levelIdentifier, int stepReached) {
    const std::string name = fmt::format("v15_{}_{:02}", levelIdentifier, stepReached);
    engine::log::Debug("#AnalyticMgr# {}", name);
    Instance().LogEvent(name, "playerID", LocalPlayer::Get().uid);
}

}  // namespace braxel
