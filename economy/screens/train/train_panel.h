#pragma once

#include <functional>

#include "economy/screens/train/train_stop.h"
#include "engine/anim/particle_system.h"
#include "engine/ui/scroll_view.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The level-up train, which travels from the first level at the bottom to the last one at the top. If the
// panel opens after a new level, the train moves up to it.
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
    float PositionOf(int stop) const;  // the scroll position, from 0 to 1, that centres this stop

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_TrainLevelText = Bind("m_TrainLevelText");
    engine::Ref<engine::ScrollView> m_ScrollRect = Bind("m_ScrollRect");
    engine::Ref<engine::Object> stopPrefab_ = Bind("Stop");
    engine::Ref<engine::Rect> m_TrainHead = Bind("m_TrainHead");
    engine::Ref<engine::ParticleSystem> m_trainParticles = Bind("m_trainParticles");
    engine::Ref<engine::Object> m_HeightBeam = Bind("m_HeightBeam");  // extends beyond the next level
    float stopHeight_ = Value("stopHeight", 420.f);

    // How strongly the train shakes while it moves.
    float maxScrollingSpeed = Value("maxScrollingSpeed", 3000.f);
    float amplitude = Value("amplitude", 1.f);
    float noiseSpeed = Value("noiseSpeed", 1.f);
    float noiseContrast = Value("noiseContrast", 1.f);
    engine::Curve shakeAccelerationCurve = Value("shakeAccelerationCurve", engine::Curve());
    engine::Curve trainAccelerationCurve = Value("trainAccelerationCurve", engine::Curve());

    std::vector<engine::Ref<TrainStop>> stops_;  // beginning with the first level
    int next_ = 0;                               // the next stop to reach
    float xTrainStartingPosition = 0;
    float position_ = 0;  // the scroll position in the last frame
    float noiseTime_ = 0;
    Callback onOpened_, _onClosed;
};

}  // namespace braxel
