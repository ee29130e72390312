#pragma once

#include <optional>
#include <vector>

#include "engine/scene/object.h"
#include "onboarding/screens/tutorial_hand.h"
#include "onboarding/screens/tutorial_highlight.h"
#include "onboarding/screens/tutorial_pinkie.h"
#include "onboarding/tutorial_stage.h"

namespace braxel {

// Covers all screens while a tutorial is played. Steps refer to a control by its path below a panel or a
// scene. The control may appear and disappear; the window and the hand follow it.
class TutorialPanel : public engine::Component, public ITutorialStage {
public:
    static engine::Ref<ITutorialStage> Open();
    static void Close();

    void EnableBG(bool enable) override { bgImage->SetActive(enable); }
    void SpawnPinkies(const TutorialSO& tutorial, int step) override;
    void DespawnPinkies(std::function<void()> onPinkiesDespawned) override;
    bool PassTap() override;
    bool HasTap() const override;
    bool DialoguesShown() const override { return pinkies.empty() || m_DialoguesShown; }
    void SkipDialogueAnimation() override;
    bool SpawnHand(const TutorialSO::TutorialStep& step) override;
    void DespawnHand() override { HandUI->Despawn(); }
    void ShowHand(bool show) override { show ? HandUI->Show() : HandUI->Hide(); }
    void SimulateButtonPress(bool pressed) override { HandUI->SimulateButtonPress(pressed); }

    void OnUpdate() override;

private:
    using Pinkies = std::vector<engine::Ref<TutorialPinkie>>;

    engine::Ref<engine::Rect> FindTarget() const;
    engine::Area AreaOf(const engine::Rect& control) const;
    engine::Area WithCaption(const engine::Rect& control) const;
    std::optional<TutorialHand::Target> OnControl() const;
    std::optional<TutorialHand::Target> OnBoard(const TutorialSO::TutorialStep& step) const;
    void PlacePinkie(TutorialPinkie& pinkie, const TutorialSO::PinkieAnimation& animation) const;
    float FreeHeight() const;  // where a mascot can stand without covering the control
    engine::Routine DespawnCo(Pinkies leaving);

    engine::Ref<engine::Object> bgImage = Bind("bgImage");
    engine::Ref<TutorialHighlight> highlight_ = Bind("highlight");
    engine::Ref<TutorialHand> HandUI = Bind("HandUI");
    engine::Ref<engine::Object> pinkiesParent_ = Bind("pinkies");
    Pinkies pinkies;
    std::size_t _shownDialogues = 0;
    bool m_DialoguesShown = false;
    std::optional<TutorialSO::TutorialStep> m_Step;  // set while the step is shown
    bool m_IsLastStep = false;
    std::optional<engine::Area> m_Window;
    engine::Vec3 placedFor_{0, 0, 0};  // the screen's size and the free height when the mascots were placed
};

}  // namespace braxel
