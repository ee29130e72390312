#pragma once

#include <functional>

#include "engine/scene/object.h"

namespace braxel {

// A part of every button: while a reply is pending, three animated dots replace its text, and it can't be
// tapped.
class WaitingButton : public engine::Component {
public:
    void SetWaiting(bool waiting);
    // Shows the dots until the returned function is called. Call it after success and failure.
    std::function<void()> Wait();
    bool IsWaiting() const { return dots_ && dots_->IsActive(); }

private:
    engine::Ref<engine::Object> content_ = Bind("content");
    engine::Ref<engine::Object> dots_;
};

}  // namespace braxel
