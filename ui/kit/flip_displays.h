#pragma once

#include <string>

#include "engine/ui/input_field.h"
#include "ui/kit/flip_base.h"

namespace braxel {

// Shows the local time with six digits.
// No screen uses it yet.
class FlipClock : public engine::Component {
public:
    void OnUpdate() override;

private:
    engine::Refs<FlipBase> digits = BindAll("digits");
};

// Counts seconds from 0 to 99.
// No screen uses it yet.
class FlipTimer : public engine::Component {
public:
    void StartTimer() { isStart = true; }
    void PauseTimer() { isStart = false; }
    void ResetTimer();

    void OnUpdate() override;

private:
    engine::Ref<FlipBase> timerHigh = Bind("timerHigh");
    engine::Ref<FlipBase> timerLow = Bind("timerLow");
    float tick = 0;
    bool isStart = false;
};

// Shows a text in capitals, with one letter per display.
// No screen uses it yet.
class FlipSentence : public engine::Component {
public:
    void SetText(const std::string& text);
    void SetText() { SetText(inputText->Text()); }

private:
    engine::Refs<FlipBase> countText = BindAll("countText");
    engine::Ref<engine::InputField> inputText = BindOptional("inputText");
};

// Shows random letters, but never the empty first card.
// No screen uses it yet.
class FlipRandomSentence : public engine::Component {
public:
    void StartRandom();

private:
    engine::Refs<FlipBase> countText = BindAll("countText");
};

}  // namespace braxel
