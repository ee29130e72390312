#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// A time control as a picture: minutes as a ring on a clock's face, days as a leaf of a calendar.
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
