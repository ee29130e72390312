#include "framework/boot/coroutine_mgr.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(CoroutineMgr);

void CoroutineMgr::StartCor(const std::string& corName, engine::Routine ie) {
    const auto [place, isNew] = ieDic_.try_emplace(corName);
    if (isNew) place->second = StartRoutine(std::move(ie));
}

void CoroutineMgr::StopCor(const std::string& corName) {
    auto stopped = ieDic_.extract(corName);
    if (stopped) stopped.mapped().Stop();
}

void CoroutineMgr::Clear() {
    for (auto& [name, routine] : std::exchange(ieDic_, {})) routine.Stop();
}

}  // namespace braxel
