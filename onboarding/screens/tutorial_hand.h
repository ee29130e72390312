#pragma once

#include <functional>
#include <memory>

#include "engine/render/group.h"
#include "engine/render/image.h"
#include "onboarding/tutorial_so.h"

namespace braxel {

// An animated hand that repeatedly shows what to tap, or where to drag a piece.
class TutorialHand : public engine::Component {
public:
    // The hand's target, in the tutorial panel's coordinates from the lower left corner. The functions are
    // called each time, since the target may move.
    struct Target {
        std::function<engine::Vec2()> place;
        std::function<engine::Vec2()> goal;           // the end of a drag; empty for a tap
        std::shared_ptr<const engine::Sprite> piece;  // the piece that the hand drags
        std::function<void(bool)> press;              // shows the control pressed; empty on a board
    };

    void Point(const TutorialSO::TutorialStep& step, Target target);
    void Show();  // starts from the beginning; does nothing while it is visible
    void Hide();
    void Despawn();
    bool HasTarget() const { return bool(m_Target.place); }
    const Target& PointsAt() const { return m_Target; }
    void SimulateButtonPress(bool pressed);

    void OnCreate() override { Despawn(); }
    void OnUpdate() override;

private:
    engine::Routine Animate();
    engine::Vec2 Rest(engine::Vec2 target) const;
    void Appear(bool visible);

    engine::Ref<engine::Group> group_ = Bind(".");
    engine::Ref<engine::Image> handImage = Bind("handImage");
    engine::Ref<engine::Image> shadowImage = Bind("shadowImage");
    engine::Ref<engine::Image> piece_ = Bind("piece");
    float pressingScale = Value("pressingScale", 0.9f);
    TutorialSO::TutorialStep _step;
    Target m_Target;
    engine::RoutineHandle _animationCoroutine;
};

}  // namespace braxel
