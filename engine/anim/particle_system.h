#pragma once

#include <memory>
#include <vector>

#include "engine/anim/animated.h"
#include "engine/anim/curve.h"
#include "engine/render/graphic.h"
#include "engine/render/sprite.h"

namespace engine {

// A range from which a random value is chosen, written as one number or two.
struct Range {
    float from = 0, to = 0;

    float Pick() const;
};
void FromText(std::string_view text, Range& range);

// A particle emitter on a canvas or in the world, in units of its own object. Particle systems on objects
// below it are parts of the same effect: all calls to this one also apply to them.
//
//     <ParticleSystem sprite="UI/Star" burst="12" rate="0" life="0.4 0.8" speed="200 600" spread="360"
//         size="20 40" sizeOverLife="0 1, 1 0" colorOverLife="0 #FFFFFF, 1 #F6A91200" gravity="0 -900"/>
class ParticleSystem : public Graphic, private Animated {
public:
    ParticleSystem();

    void Play();             // from the start; particles already emitted live on
    void Stop();             // ends the emission; existing particles live on
    void Clear();            // removes all particles
    bool IsStopped() const;  // whether the emission has ended and no particles are left
    bool IsPlaying() const { return !IsStopped(); }

    float emission = 1;  // a factor for rate and burst
    void SetColorOverLife(Gradient colors) { colorOverLife_ = std::move(colors); }

    void OnShow() override;
    void OnHide() override;
    void CopyFrom(const Component& source) override;

protected:
    void Draw(Mesh& mesh) override;
    Area Bounds() const override;

private:
    struct Particle {
        Vec2 position, velocity;
        float age, life, size, angle, spin, turn, turning;
        Color color;
    };

    template <class Use>
    void EachBelow(Use use) const;
    void Animate(float seconds) override;
    void Emit(float seconds);
    void Send();

    std::shared_ptr<const Sprite> sprite_ = Value("sprite", Sprite::White());

    // The number of particles: per second, and at the start.
    float rate_ = Value("rate", 10.f);
    Range burst_ = Value("burst", Range());
    float delay_ = Value("delay", 0.f);
    float duration_ = Value("duration", 1.f);
    bool loops_ = Value("loop", false);
    bool playOnShow_ = Value("playOnShow", false);

    // The starting area: a box of that size, or a ring between two radii around the object.
    Vec2 box_ = Value("box", Vec2(0, 0));
    Range radius_ = Value("radius", Range());

    // The movement. From a ring, particles fly away from the centre.
    float direction_ = Value("direction", 90.f);  // in degrees; 0 is right, 90 is up
    float spread_ = Value("spread", 0.f);         // degrees around it
    Range speed_ = Value("speed", Range{100, 100});
    Vec2 gravity_ = Value("gravity", Vec2(0, 0));
    float drag_ = Value("drag", 0.f);  // share of the speed lost in a second

    // The appearance.
    Range life_ = Value("life", Range{1, 1});
    Range size_ = Value("size", Range{20, 20});
    Range angle_ = Value("angle", Range());
    Range spin_ = Value("spin", Range());        // degrees per second
    Range flutter_ = Value("flutter", Range());  // the same about their own axis, like falling paper
    Curve sizeOverLife_ = Value("sizeOverLife", Curve({{0, 1, 0, 0}}));
    Gradient colorOverLife_ = Value("colorOverLife", Gradient());
    Gradient colors_ = Value("colors", Gradient());  // each particle has one of these colours, unmixed
    bool adds_ = Value("addsLight", false);

    std::vector<Particle> particles_;
    float time_ = 0;
    float due_ = 0;  // the fraction of the next particle
    bool emitting_ = false;
    bool burstSent_ = false;
};

}  // namespace engine
