#pragma once

#include <functional>

#include "economy/screens/train/train_stop.h"
#include "engine/anim/particle_system.h"
#include "engine/ui/scroll_view.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The level-up train on its way from the first level at the bottom to the last one at the top. Opened after a
// new level, it glides up to it.
class TrainPanel : public engine::Component {
public:
    using Callback = std::function<void()>;

    void Initialize(Callback onOpened, Callback onClosed);

    void OnStart() override;
    void OnUpdate() override;

private:
    void AddStops();
    void PlaceStops();
    void GlideToNextLevel();
    float PositionOf(int stop) const;  // of the view with that stop in its middle, from 0 to 1

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_TrainLevelText = Bind("m_TrainLevelText");
    engine::Ref<engine::ScrollView> m_ScrollRect = Bind("m_ScrollRect");
    engine::Ref<engine::Object> stopPrefab_ = Bind("Stop");
    engine::Ref<engine::Rect> m_TrainHead = Bind("m_TrainHead");
    engine::Ref<engine::ParticleSystem> m_trainParticles = Bind("m_trainParticles");
    engine::Ref<engine::Object> m_HeightBeam = Bind("m_HeightBeam");  // past the level that is next
    float stopHeight_ = Value("stopHeight", 420.f);

    // How the head trembles on the way.
    float maxScrollingSpeed = Value("maxScrollingSpeed", 3000.f);
    float amplitude = Value("amplitude", 1.f);
    float noiseSpeed = Value("noiseSpeed", 1.f);
    float noiseContrast = Value("noiseContrast", 1.f);
    engine::Curve shakeAccelerationCurve = Value("shakeAccelerationCurve", engine::Curve());
    engine::Curve trainAccelerationCurve = Value("trainAccelerationCurve", engine::Curve());

    std::vector<engine::Ref<TrainStop>> stops_;  // from the first level on
    int next_ = 0;                               // the stop that is reached next
    float xTrainStartingPosition = 0;
    float position_ = 0;  // of the view in the last frame
    float noiseTime_ = 0;
    Callback onOpened_, _onClosed;
};

}  // namespace braxel
