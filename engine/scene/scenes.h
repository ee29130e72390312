#pragma once

#include <optional>
#include <string>

#include "engine/core/event.h"

namespace engine {

// The current scene, and changes to another one. Scenes are template files in "Scenes/".
class Scenes {
public:
    static Scenes& Get();

    // Returns immediately; the old scene remains until a later frame. A newer call replaces a pending one,
    // which then raises no event. The current scene can be loaded again.
    void Load(std::string name);
    const std::string& Current() const { return current_; }
    bool IsLoading() const { return pending_.has_value(); }

    // Raised after the new scene's OnCreate and OnShow, before its OnStart.
    Event<const std::string&> onLoaded;

    // Called by the frame loop: completes a change that was requested in an earlier frame.
    void CompletePending();

private:
    std::string current_;
    std::optional<std::string> pending_;
    std::int64_t askedInFrame_ = 0;
};

}  // namespace engine
