#pragma once

#include "engine/anim/particle_system.h"
#include "engine/render/image.h"
#include "protocol/constant.pb.h"
#include "ui/animation/ui_animated_element.h"

namespace braxel {

// One of the three heads that represent the game's modes.
class GameModeCtrl : public engine::Component {
public:
    enum class Place { Mid, Left, Right };

    protodata::GameType m_GameMode = protodata::SLOW;

    void SetPlace(Place place);  // changes its look
    // Shows another league than the player's.
    void ShowLevel(int level);

    engine::Image& Icon() const { return *m_ModeIcon; }
    UIAnimatedElement& Animated() const { return *animator_; }
    void PopIn();
    void Celebrate();  // with sparks, sound and vibration

    void OnStart() override;

private:
    void OnPuzzleCDChange();

    engine::Ref<engine::Image> m_ModeIcon = Bind("m_ModeIcon");
    engine::Ref<UIAnimatedElement> animator_ = Bind("animator");
    engine::Ref<engine::ParticleSystem> particles_ = Bind("particles");
    engine::Ref<engine::ParticleSystem> glow_ = Bind("glow");
};

}  // namespace braxel
