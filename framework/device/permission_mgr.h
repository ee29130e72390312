#pragma once

#include "engine/scene/routine.h"
#include "framework/device/platform.h"
#include "framework/singleton.h"

namespace braxel {

enum class EnumRequestTime { NeverRequest, OnceRequest, MultipleRequest };

// The permissions that the player grants to the program.
class PermissionMgr : public VuvuSingleton<PermissionMgr> {
public:
    bool HasPermission(PermissionType permissionType) const;
    bool IsPermissionNotDetermined(PermissionType permissionType) const;
    void RealRequestPermission(PermissionType permissionType);
    void OpenPermissionSetting();

    // Asks unless it is granted, and ends two frames later.
    engine::Routine RequestSinglePermission(PermissionType permissionType);

    static EnumRequestTime AddRequestTime(EnumRequestTime requestTime);
};

}  // namespace braxel
