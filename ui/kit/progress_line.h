#pragma once

#include "engine/anim/tween.h"
#include "engine/text/label.h"
#include "ui/kit/round_progress_ctrl.h"

namespace braxel {

// How far something has got, as a bar and as "30/60".
class ProgressLine : public engine::Component {
public:
    void Show(int value, int goal);
    // Counts up or down from what it shows.
    engine::Tween CountTo(int value, float seconds = 0.8f);

private:
    void Draw(float value);

    engine::Ref<RoundProgressCtrl> level_ = Bind("Level");
    engine::Ref<engine::Label> figures_ = Bind("Figures");
    float value_ = 0;
    int goal_ = 1;
};

}  // namespace braxel
