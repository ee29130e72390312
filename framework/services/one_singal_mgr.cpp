#include "framework/services/one_singal_mgr.h"

#include "engine/platform/platform.h"
#include "framework/config/deployment.h"

namespace braxel {
namespace {

engine::Push& Service() {
    return *engine::Platform::Get().push;
}

}  // namespace

void OneSingalMgr::Start() {
    Service().Start(Deployment::Get().Setting("pushApplicationId"));
    Service().AskPermission();
    isStarted_ = true;
}

std::string OneSingalMgr::NotifyId() const {
    return isStarted_ ? Service().PlayerId() : "";
}

bool OneSingalMgr::GetOneSignalPermissionState() const {
    return Service().Permission() > 1;
}

void OneSingalMgr::OpenSystemSetting() {
    Service().OpenSettings();
}

}  // namespace braxel
