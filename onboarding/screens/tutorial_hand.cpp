#include "onboarding/screens/tutorial_hand.h"

#include <algorithm>

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/input_router.h"
#include "onboarding/tutorial_manager.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {
namespace {

constexpr float kShadow = 0.4f;

bool LiesUnderCard(engine::Vec2 place) {
    return std::ranges::any_of(engine::HitsAt(place), [](const engine::PointerHit& hit) {
        return hit.object->GetInParents<PopUpCard>() != nullptr;
    });
}

}  // namespace

void TutorialHand::Point(const TutorialSO::TutorialStep& step, Target target) {
    Despawn();
    _step = step;
    m_Target = std::move(target);
    Show();
}

void TutorialHand::Show() {
    if (!HasTarget() || _animationCoroutine.IsRunning()) return;
    _animationCoroutine = StartRoutine(Animate(), [this] { SimulateButtonPress(false); });
}

void TutorialHand::Hide() {
    if (_animationCoroutine.IsRunning()) SimulateButtonPress(false);
    _animationCoroutine.Stop();
    engine::Tween::KillOn(this);
    engine::Tween::KillOn(shadowImage);
    Appear(false);
}

void TutorialHand::Despawn() {
    Hide();
    m_Target = {};
}

// A card that the player opens hides the board, so the hand disappears as well.
void TutorialHand::OnUpdate() {
    const bool isOnBoard = HasTarget() && !m_Target.press;
    group_->alpha = isOnBoard && LiesUnderCard(m_Target.place()) ? 0 : 1;
}

void TutorialHand::SimulateButtonPress(bool pressed) {
    if (m_Target.press) m_Target.press(pressed);
}

void TutorialHand::Appear(bool visible) {
    handImage->GetObject().SetActive(visible);
    shadowImage->GetObject().SetActive(visible);
    piece_->GetObject().SetActive(false);
}

// The hand's idle position next to the control. At the lower edge of the screen the hand stays closer, so
// that its finger is visible.
engine::Vec2 TutorialHand::Rest(engine::Vec2 target) const {
    constexpr float kFinger = 100, kTap = 40;
    const float aside = _step.showHandFromTop ? 1 : -1;
    const engine::Vec2 rest = target + engine::Vec2(_step.idleOffset.x, aside * _step.idleOffset.y);
    return {rest.x, std::max(rest.y, std::min(target.y - kTap, kFinger))};
}

engine::Routine TutorialHand::Animate() {
    engine::Rect& hand = GetRect();
    const float screen = hand.GetObject().Parent()->GetRect().Size().y;
    if (_step.handAppearanceDelay > 0) co_await engine::Seconds(_step.handAppearanceDelay);
    hand.SetLocalRotation({0, 0, _step.showHandFromTop ? 180.f : 0.f});
    hand.SetLocalScale(1);
    const engine::Vec2 first = Rest(m_Target.place());
    const float outside = _step.showHandFromTop ? screen + hand.Size().y : -hand.Size().y;
    hand.SetAnchoredPosition({first.x, _step.startingPositionRelativeToTarget ? first.y : outside});
    shadowImage->SetColor({0, 0, 0, kShadow});
    Appear(true);
    co_await engine::Tween::MoveAnchored(this, first, _step.animationAppearingDuration);

    for (int loop = 0; _step.maximumLoopCount == 0 || loop < _step.maximumLoopCount; ++loop) {
        co_await engine::Seconds(_step.animationIdleDuration);
        co_await engine::Tween::MoveAnchored(this, m_Target.place(), _step.animationMovingDuration)
            .SetEase(engine::Ease::InOutQuad);
        SimulateButtonPress(true);
        engine::Tween::Fade(shadowImage, 0, _step.animationPressingDuration / 2);
        engine::Tween::Scale(this, pressingScale, _step.animationPressingDuration / 3);
        if (m_Target.goal) {
            piece_->SetSprite(m_Target.piece);
            piece_->GetObject().SetActive(m_Target.piece != nullptr);
            co_await engine::Tween::MoveAnchored(this, m_Target.goal(), _step.animationPressingDuration)
                .SetEase(engine::Ease::InOutQuad);
            piece_->GetObject().SetActive(false);
        } else {
            co_await engine::Seconds(_step.animationPressingDuration);
        }
        SimulateButtonPress(false);
        engine::Tween::Fade(shadowImage, kShadow, _step.animationGoingBackDuration);
        engine::Tween::Scale(this, 1, _step.animationGoingBackDuration / 2);
        co_await engine::Tween::MoveAnchored(this, Rest(m_Target.place()), _step.animationGoingBackDuration);
        co_await engine::Seconds(_step.animationRestingDuration);
    }
    TutorialManager::CompleteCurrentStep();
}

REGISTER_COMPONENT(TutorialHand);

}  // namespace braxel
