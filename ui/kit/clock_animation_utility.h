#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/anim/curve.h"
#include "engine/render/image.h"

namespace braxel {

// One digit that rolls from number to number, or spins.
class ClockAnimationUtility : public engine::Component {
public:
    enum class NumberColorType { Next, Current, Warning };

    void SetNumber(int number, bool instantly);
    // Returns whether the pictures for this change are loaded. If not, begins to load them.
    bool IsReadyFor(int number) const;
    void PlayFastAnimation(float delay);  // spins for this long
    void SetNumberColorType(NumberColorType numberColorType) { _numberColorType = numberColorType; }
    int Number() const { return _currentNumber; }
    bool IsStill() const { return _animationState == AnimationState::Still; }

    void OnUpdate() override;

private:
    enum class AnimationState { Still, Fast, NumberTransition };

    using Frames = std::vector<std::shared_ptr<const engine::Sprite>>;

    Frames LoadFrames(int sheet) const;
    void Show(int frame);

    engine::Ref<engine::Image> clockImage = Bind("clockImage");
    std::string sheets_ = Value("sheets", "Sprites/UISprite/Clock/");
    engine::Curve numberTransitionCurve =
        Value("numberTransitionCurve", engine::Curve(engine::Ease::OutCubic));
    AnimationState _animationState = AnimationState::Still;
    NumberColorType _numberColorType = NumberColorType::Current;
    double _fastAnimationFinishTime = 0;
    float _currentNormalizedTime = 0;
    int _currentNumber = 0;
    int _currentNumberTransitionId = 0;

    Frames frames_;
    std::optional<std::pair<NumberColorType, int>> framesOf_;  // colour and sheet
};

}  // namespace braxel
