#pragma once

#include <string>

#include "engine/anim/animated.h"
#include "engine/anim/curve.h"
#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace engine {

// A small animation with a name, for an object on a canvas. An object can have several:
//
//     <UIAnimator title="In">
//       <move from="0 -300 0" to="0 0 0" seconds="0.3" ease="OutBounce"/>
//       <fade from="0" to="1" seconds="0.2" delay="0.1"/>
//     </UIAnimator>
//
// <move> animates the anchored position, <rotate> the angles, <scale> the scale and <fade> the alpha of the
// object's Group. Without `from`, a part starts at the current value. The animation continues while the
// object is hidden.
class UIAnimator : public Component, private Animated {
public:
    const std::string& Title() const { return title_; }

    Event<> onStarted;
    Event<> onStopped;   // raised whenever it stops
    Event<> onFinished;  // only raised when it has reached its end

    void Play() { PlayFromTo(0, 1); }
    // Plays between two shares of its length. If both are equal, it just shows that time.
    void PlayFromTo(float from, float to);
    void Stop();  // keeps the current state
    bool IsPlaying() const { return playing_; }
    float Length() const;

    // Sets the authored initial values. Parts without one don't change.
    void ResetToStart();

    void OnDestroy() override { EndAnimating(); }

private:
    struct Track : Fields {
        // A single number is used for all three axes.
        static Vec3 Read(const std::string& text);

        bool hasFrom = !Value("from", "").empty();
        Vec3 from = Read(Value("from", "0"));
        Vec3 to = Read(Value("to", "0"));
        float seconds = Value("seconds", 0.3f);
        float delay = Value("delay", 0.f);
        Curve ease = Value("ease", Curve());
        Vec3 start{0, 0, 0};
    };
    enum class Kind { Move, Rotate, Scale, Fade };

    template <class Self, class Use>
    static void EachTrack(Self& self, Use use);
    Vec3 Read(Kind kind) const;
    void Write(Kind kind, Vec3 value);
    void Show(float progress);
    void Animate(float seconds) override;

    std::string title_ = Value("title", "");
    Records<Track> moves_ = List("move"), rotations_ = List("rotate"), scales_ = List("scale"),
                   fades_ = List("fade");
    float progress_ = 0, end_ = 1;
    bool playing_ = false;
};

}  // namespace engine
