#include "framework/device/permission_mgr.h"

namespace braxel {

bool PermissionMgr::HasPermission(PermissionType permissionType) const {
    return Platform::HasPermission(permissionType) == PermissionState::Authorized;
}

bool PermissionMgr::IsPermissionNotDetermined(PermissionType permissionType) const {
    return Platform::HasPermission(permissionType) == PermissionState::NotDetermined;
}

void PermissionMgr::RealRequestPermission(PermissionType permissionType) {
    Platform::RequestPermission(permissionType);
}

void PermissionMgr::OpenPermissionSetting() {
    Platform::OpenPermissionSetting();
}

engine::Routine PermissionMgr::RequestSinglePermission(PermissionType permissionType) {
    if (HasPermission(permissionType)) co_return;
    RealRequestPermission(permissionType);
    co_await engine::NextFrame{};
    co_await engine::NextFrame{};
}

EnumRequestTime PermissionMgr::AddRequestTime(EnumRequestTime requestTime) {
    return requestTime == EnumRequestTime::NeverRequest ? EnumRequestTime::OnceRequest
                                                        : EnumRequestTime::MultipleRequest;
}

}  // namespace braxel
