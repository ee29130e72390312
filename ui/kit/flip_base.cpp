#include "ui/kit/flip_base.h"

#include <limits>

#include "engine/core/clock.h"
#include "engine/scene/component_types.h"
#include "engine/text/label.h"

namespace braxel {

using engine::Object;

REGISTER_COMPONENT(FlipBase);

void FlipBase::OnCreate() {
    for (const std::string& text : contentText) {
        Object& card = countDownPrefab->Copy(&GetObject());
        card.SetName("Countdown_" + text);
        const auto half = [&](const std::string& name) {
            if (const auto label = card.Find<engine::Label>(name + "/Text")) label->SetText(text);
            return Half{&card.Find(name)->GetTransform(), card.Find<engine::Graphic>(name + "/Text"),
                        card.Find<engine::Graphic>(name + "/Shadow")};
        };
        numberObjects.push_back({&card, half("Up"), half("Down")});
        card.SetActive(true);
        card.MoveFirst();
    }
    if (autoCountDownTimes < 1) return;
    currentCountDownTime = 1;
    StartFlip();
}

void FlipBase::SetColor(engine::Color color) {
    for (const Card& card : numberObjects) {
        if (card.up.text) card.up.text->SetColor(color);
        if (card.down.text) card.down.text->SetColor(color);
    }
}

void FlipBase::ChangeToCountText(const std::string& text, bool isFastSpeed) {
    const auto found = std::ranges::find(contentText, text);
    if (found != contentText.end()) {
        ChangeToCountIndex(static_cast<int>(found - contentText.begin()), isFastSpeed);
    }
}

void FlipBase::ChangeToCountIndex(int index, bool isFastSpeed) {
    if (index == currentNumber) return;
    Flip((index - currentNumber + CardCount()) % CardCount(), isFastSpeed);
}

void FlipBase::JumpToIndex(int index, bool isFastSpeed) {
    if (index == currentNumber) return;
    if (isCountDown) EndFlip();
    currentNumber = (index + CardCount() - 1) % CardCount();
    At(currentNumber).object->MoveLast();
    Flip(1, isFastSpeed);
}

void FlipBase::StartLoopAnim(int startIndex) {
    if (isCountDown) EndFlip();
    currentNumber = startIndex;
    At(currentNumber).object->MoveLast();
    Flip(std::numeric_limits<int>::max(), true);
}

void FlipBase::StopLoopAnim() {
    currentCountDownTime = autoCountDownTimes - 1;
}

void FlipBase::Flip(int times, bool isFastSpeed) {
    isNormalSpeed = !isFastSpeed;
    autoCountDownTimes = times;
    currentCountDownTime = 0;
    if (!isCountDown) StartFlip();
}

void FlipBase::StartFlip() {
    isCountDown = true;
    turned_ = 0;
    At(Next(currentNumber)).down.transform->SetLocalRotation({180, 0, 0});
}

// In the first half of a flip, the upper half of the current card falls. Then the lower half of the next card
// does.
void FlipBase::OnUpdate() {
    if (!isCountDown) return;
    turned_ += (isNormalSpeed ? flipNormalSpeed : flipFastSpeed) * engine::Clock::Get().FrameTime();
    const Card& next = At(Next(currentNumber));
    if (turned_ > 90) next.object->MoveLast();
    if (turned_ < 180) {
        At(currentNumber).up.transform->SetLocalRotation({360 - turned_, 0, 0});
        next.down.transform->SetLocalRotation({180 - turned_, 0, 0});
        SetShadow(turned_ / 360);
        return;
    }
    EndFlip();
    if (autoCountDownTimes < 1) return;
    if (++currentCountDownTime < autoCountDownTimes) return StartFlip();
    isNormalSpeed = true;
    onCountDownComplete.Raise();
}

void FlipBase::EndFlip() {
    isCountDown = false;
    SetShadow(0);
    At(currentNumber).object->MoveFirst();
    At(currentNumber).up.transform->SetLocalRotation({0, 0, 0});
    currentNumber = Next(currentNumber);
    At(currentNumber).down.transform->SetLocalRotation({0, 0, 0});
    At(currentNumber).object->MoveLast();
}

void FlipBase::SetShadow(float alpha) {
    const Card& card = At(currentNumber);
    if (card.up.shadow) card.up.shadow->SetAlpha(alpha);
    if (card.down.shadow) card.down.shadow->SetAlpha(alpha);
}

}  // namespace braxel
