#include "ui/kit/clock_animation_utility.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/app/screen.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "engine/render/picture_file.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {
namespace {

constexpr int kLastFrame = 29;
constexpr int kSpin = 10;
// The clock changes every second, and the digits must have stopped by then.
constexpr float kRollSeconds = 0.8f;

// Returns the sprite sheet that rolls to `number`. Most digits only roll from the next higher number; some
// also from 0.
int SheetFor(int number, int old) {
    if (old != 0) return number;
    switch (number) {
        case 5:
            return 11;
        case 2:
            return 12;
        case 3:
            return 13;
        default:
            return number;
    }
}

float PixelsWide(const engine::Rect& rect) {
    const engine::View view = engine::ViewOf(rect.GetObject());
    const auto corners = rect.WorldCorners();
    return glm::distance(view.ToScreen(corners.front()), view.ToScreen(corners.back())) *
           engine::Screen::Get().PixelsPerUnit();
}

}  // namespace

REGISTER_COMPONENT(ClockAnimationUtility);

void ClockAnimationUtility::SetNumber(int number, bool instantly) {
    if (number == _currentNumber) return;
    _currentNormalizedTime = instantly ? 1 : 0;
    _currentNumberTransitionId = SheetFor(number, _currentNumber);
    _currentNumber = number;
    _animationState = AnimationState::NumberTransition;
    if (instantly) OnUpdate();
}

bool ClockAnimationUtility::IsReadyFor(int number) const {
    if (number == _currentNumber || !clockImage->IsSeen()) return true;
    const Frames frames = LoadFrames(SheetFor(number, _currentNumber));
    if (frames.empty()) return true;
    engine::PictureTime::Get().Begin();
    const bool isLoaded = frames.front()->Region(PixelsWide(clockImage->GetRect())).page >= 0;
    engine::PictureTime::Get().TakeMissing();  // nothing was drawn that would have to be drawn again
    return isLoaded;
}

void ClockAnimationUtility::PlayFastAnimation(float delay) {
    _currentNumber = _currentNumberTransitionId = kSpin;
    _currentNormalizedTime = engine::Random::Get().Real(0, 1);
    _fastAnimationFinishTime = engine::Clock::Get().GameTime() + delay;
    _animationState = AnimationState::Fast;
}

void ClockAnimationUtility::OnUpdate() {
    const float passed = engine::Clock::Get().FrameTime();
    if (_animationState == AnimationState::Fast &&
        engine::Clock::Get().GameTime() < _fastAnimationFinishTime) {
        Show(static_cast<int>(_currentNormalizedTime * kLastFrame));
        _currentNormalizedTime = std::fmod(_currentNormalizedTime + passed, 1.f);
    } else if (_animationState == AnimationState::NumberTransition && _currentNormalizedTime < 1) {
        Show(static_cast<int>(numberTransitionCurve(_currentNormalizedTime) * kLastFrame));
        _currentNormalizedTime += passed / kRollSeconds;
    } else {
        _animationState = AnimationState::Still;
        Show(kLastFrame);
    }
}

ClockAnimationUtility::Frames ClockAnimationUtility::LoadFrames(int sheet) const {
    constexpr const char* kColors[] = {"next", "current", "warning"};
    return engine::Resources::Get().LoadAll<engine::Sprite>(
        fmt::format("{}{}_{:02}", sheets_, kColors[static_cast<int>(_numberColorType)], sheet));
}

void ClockAnimationUtility::Show(int frame) {
    const std::pair wanted(_numberColorType, _currentNumberTransitionId);
    if (framesOf_ != wanted) {
        framesOf_ = wanted;
        frames_ = LoadFrames(_currentNumberTransitionId);
    }
    const auto index = static_cast<std::size_t>(frame);
    clockImage->SetSprite(index < frames_.size() ? frames_[index] : nullptr);
}

}  // namespace braxel
