#pragma once

#include "engine/render/image.h"
#include "engine/ui/button.h"

namespace braxel {

// Shows how a list of players is sorted: by activity, rank or name. Any tap closes it.
// No screen uses it yet.
class PlayerFilterCtrl : public engine::Component {
public:
    void SetSelect(int index);

    void OnCreate() override;

private:
    engine::Ref<engine::Button> back_ = Bind(".");
    engine::Refs<engine::Button> options_ = BindAll("options");
    engine::Refs<engine::Image> pictures_ = BindAll("options");
};

}  // namespace braxel
