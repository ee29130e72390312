#pragma once

#include "engine/core/event.h"
#include "engine/text/typewriter.h"
#include "onboarding/tutorial_so.h"
#include "ui/animation/ui_animated_element.h"

namespace braxel {

// A mascot that appears, says one thing in its bubble, and leaves.
class TutorialPinkie : public engine::Component {
public:
    engine::Event<> OnTextShowed;

    // `awaitsTap` adds an arrow at the end of the text, which asks the player to tap.
    void Show(const TutorialSO::PinkieAnimation& pinkieAnimation, bool awaitsTap);
    void Hide();
    void SkipTextAnimation();
    float DialogueProgress() const;  // the visible share of the text

private:
    engine::Routine ShowCo(TutorialSO::PinkieAnimation pinkieAnimation);
    engine::Routine HideCo();
    void PlaceBubble(const TutorialSO::PinkieAnimation& pinkieAnimation);
    void OnCharacter();

    engine::Ref<UIAnimatedElement> animatedElement = Bind("animatedElement");
    engine::Ref<UIAnimatedElement> bubble_ = Bind("bubble");
    engine::Ref<engine::Typewriter> _textAnimatorPlayer = Bind("_textAnimatorPlayer");
    float jumpingAnimationDuration = Value("jumpingAnimationDuration", 0.3f);
    float jumpingAnimationLength = Value("jumpingAnimationLength", 40.f);
    engine::Curve jumpingAnimationCurve = Value("jumpingAnimationCurve", engine::Curve());

    bool _startedShowingText = false, _skippedTextAnimation = false;
    int _currentChar = -1, _totalChars = 0;
};

}  // namespace braxel
