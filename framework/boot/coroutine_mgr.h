#pragma once

#include <map>
#include <string>

#include "engine/scene/component.h"

namespace braxel {

// Hosts routines that outlive screens and scenes, and those of objects that may be hidden:
// `CoroutineMgr::Instance->StartRoutine(Countdown())`.
class CoroutineMgr : public engine::Component {
public:
    static inline engine::Ref<CoroutineMgr> Instance;

    // Named routines: a name that is taken starts nothing until it is stopped, even if its routine has ended.
    void StartCor(const std::string& corName, engine::Routine ie);
    void StopCor(const std::string& corName);
    void Clear();

    void OnCreate() override { Instance = this; }

private:
    std::map<std::string, engine::RoutineHandle> ieDic_;
};

}  // namespace braxel
