#include "ui/kit/flip_displays.h"

#include <cstdlib>
#include <ctime>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/scene/component_types.h"
#include "engine/text/unicode.h"

namespace braxel {
namespace {

void ShowDigit(FlipBase& display, int digit, bool fast = false) {
    display.ChangeToCountText(std::to_string(digit), fast);
}

}  // namespace

REGISTER_COMPONENT(FlipClock);
REGISTER_COMPONENT(FlipTimer);
REGISTER_COMPONENT(FlipSentence);
REGISTER_COMPONENT(FlipRandomSentence);

void FlipClock::OnUpdate() {
    const std::time_t now = std::chrono::system_clock::to_time_t(engine::Clock::Get().Now());
    std::tm time{};
    localtime_r(&now, &time);
    const int parts[] = {time.tm_hour, time.tm_min, time.tm_sec};
    // The seconds catch up after a pause.
    const int shown = digits.size() < 6 ? 0
                                        : std::atoi(digits[4]->GetCurrentText().c_str()) * 10 +
                                              std::atoi(digits[5]->GetCurrentText().c_str());
    const bool isBehind = time.tm_sec != 0 && time.tm_sec != 59 && std::abs(time.tm_sec - shown) > 3;
    for (std::size_t i = 0; i + 1 < digits.size() && i < 6; i += 2) {
        ShowDigit(*digits[i], parts[i / 2] / 10);
        ShowDigit(*digits[i + 1], parts[i / 2] % 10, i == 4 && isBehind);
    }
}

void FlipTimer::ResetTimer() {
    isStart = false;
    tick = 0;
    ShowDigit(*timerHigh, 0, true);
    ShowDigit(*timerLow, 0, true);
}

void FlipTimer::OnUpdate() {
    if (!isStart) return;
    tick += engine::Clock::Get().FrameTime();
    if (tick >= 100) tick = 0;
    ShowDigit(*timerHigh, static_cast<int>(tick) / 10);
    ShowDigit(*timerLow, static_cast<int>(tick) % 10);
}

void FlipSentence::SetText(const std::string& text) {
    std::u32string letters = engine::ToCharacters(engine::ToUpper(text));
    letters.resize(countText.size(), U' ');
    for (std::size_t i = 0; i < countText.size(); ++i) {
        countText[i]->ChangeToCountText(engine::FromCharacters({&letters[i], 1}));
    }
}

void FlipRandomSentence::StartRandom() {
    for (const auto& display : countText) {
        display->ChangeToCountIndex(engine::Random::Get().Range(1, display->CardCount()));
    }
}

}  // namespace braxel
