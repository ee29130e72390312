#include "ui/kit/progress_line.h"

#include <cmath>

#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "ui/kit/number_text.h"

namespace braxel {

REGISTER_COMPONENT(ProgressLine);

void ProgressLine::Show(int value, int goal) {
    engine::Tween::KillOn(this, engine::TweenKind::Value);
    goal_ = std::max(goal, 1);
    Draw(static_cast<float>(value));
}

engine::Tween ProgressLine::CountTo(int value, float seconds) {
    engine::Tween::KillOn(this, engine::TweenKind::Value);
    return engine::Tween::Value(this, value_, static_cast<float>(value), seconds,
                                [this](float shown) { Draw(shown); });
}

void ProgressLine::Draw(float value) {
    value_ = value;
    level_->SetProgress(value / static_cast<float>(goal_));
    figures_->SetText(engine::Format("{0}/{1}", ToItemNumString(std::lround(value)), ToItemNumString(goal_)));
}

}  // namespace braxel
