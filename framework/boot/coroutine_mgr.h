#pragma once

#include <map>
#include <string>

#include "engine/scene/component.h"

namespace braxel {

// Runs routines that must outlive screens and scenes, or whose objects may be hidden:
// `CoroutineMgr::Instance->StartRoutine(Countdown())`.
class CoroutineMgr : public engine::Component {
public:
    static inline engine::Ref<CoroutineMgr> Instance;

    // Starts a named routine. Does nothing if the name is in use, even if its routine has ended; stop it
    // first.
    void StartCor(const std::string& corName, engine::Routine ie);
    void StopCor(const std::string& corName);
    void Clear();

    void OnCreate() override { Instance = this; }

private:
    std::map<std::string, engine::RoutineHandle> ieDic_;
};

}  // namespace braxel
