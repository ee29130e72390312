#pragma once

#include <optional>
#include <string>

#include "engine/core/event.h"

namespace engine {

// The current scene and its change. Scenes are template files under "Scenes/".
class Scenes {
public:
    static Scenes& Get();

    // Returns at once; the old scene lives on until a later frame. A newer call cancels a pending one, whose
    // event never comes. The current scene may be loaded again.
    void Load(std::string name);
    const std::string& Current() const { return current_; }
    bool IsLoading() const { return pending_.has_value(); }

    // After the new scene's OnCreate and OnShow, before its OnStart.
    Event<const std::string&> onLoaded;

    // The frame loop's step: completes what an earlier frame asked for.
    void CompletePending();

private:
    std::string current_;
    std::optional<std::string> pending_;
    std::int64_t askedInFrame_ = 0;
};

}  // namespace engine
