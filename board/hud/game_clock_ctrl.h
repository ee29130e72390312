#pragma once

#include "engine/render/image.h"
#include "engine/text/label.h"

namespace braxel {

// A player's remaining time as a text, beside a clock that empties.
// No screen uses it yet; games show LiveGameClockCtrl.
class GameClockCtrl : public engine::Component {
public:
    void SetRemainTime(int seconds);
    void SetEnable(bool enabled);  // grey if disabled

private:
    engine::Ref<engine::Label> m_ClockTime = Bind("m_ClockTime");
    engine::Ref<engine::Image> m_ClockIcon = Bind("m_ClockIcon");
};

}  // namespace braxel
