#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// A picture of a time control: a clock face with a ring for minutes, or a calendar page for days.
class TimeControlTile : public engine::Component {
public:
    void Show(int timeConfigCid);

private:
    engine::Ref<engine::Object> dial_ = Bind("Dial");
    engine::Ref<engine::Image> ring_ = Bind("Ring");
    engine::Ref<engine::Object> calendar_ = Bind("Calendar");
    engine::Ref<engine::Rect> leaf_ = Bind("Leaf");
    engine::Ref<engine::Label> number_ = Bind("Number");
    engine::Ref<engine::Label> unit_ = Bind("Unit");
};

}  // namespace braxel
