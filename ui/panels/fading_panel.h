#pragma once

#include <functional>

#include "engine/render/group.h"

namespace braxel {

// Makes a panel fade in and out instead of sliding. Needs a Group on the same object.
class FadingPanel : public engine::Component {
public:
    // `onEnd` is called after the panel has closed.
    void Close(std::function<void()> onEnd = {});

    void OnStart() override;

private:
    engine::Ref<engine::Group> group_ = Bind(".");
    bool popUpSound_ = Value("popUpSound", false);
};

}  // namespace braxel
