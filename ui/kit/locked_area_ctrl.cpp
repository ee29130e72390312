#include "ui/kit/locked_area_ctrl.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(LockedAreaCtrl);

void LockedAreaCtrl::OnStart() {
    StartRoutine([this]() -> engine::Routine {
        co_await engine::Seconds{2.5f};
        PlayLockAnimation();
    });
}

}  // namespace braxel
