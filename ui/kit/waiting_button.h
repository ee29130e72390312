#pragma once

#include <functional>

#include "engine/scene/object.h"

namespace braxel {

// Part of every button: while an answer is on its way, three hopping dots take the place of its text, and it
// can't be tapped.
class WaitingButton : public engine::Component {
public:
    void SetWaiting(bool waiting);
    // Waits until what it answers is called, by whichever outcome.
    std::function<void()> Wait();
    bool IsWaiting() const { return dots_ && dots_->IsActive(); }

private:
    engine::Ref<engine::Object> content_ = Bind("content");
    engine::Ref<engine::Object> dots_;
};

}  // namespace braxel
