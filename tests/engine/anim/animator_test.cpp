/*
 * Checks the three ways of animating objects: state machines read from JSON, single clips on a
 * timeline, and widget animations given in markup. Each test builds a small object tree, steps the
 * driver by frames or seconds, and compares the properties with values worked out from the keys. A
 * recording component shows which calls the clips make and when. Several tests also change the
 * state or destroy the object from within a callback, since the animators have to withstand that.
 */
#include "engine/anim/animator.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/anim/timeline.h"
#include "engine/anim/ui_animator.h"
#include "engine/render/group.h"
#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/testing/temp_folder.h"
#include "tests/engine/stage.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Gives the clips a number to animate and an operation to call. The text "destroy" removes the
// object during the call, while its animator is still at work.
class Listener : public Component {
public:
    // The names given here are those that the clips use, as in "Listener.level" and
    // "Listener.Hear".
    static void Describe(Members<Listener>& members) {
        members.Number("level", &Listener::level);
        members.Operation("Hear", &Listener::Hear);
    }
    void Hear(std::string text) {
        heard.push_back(text);
        if (text == "destroy") GetObject().Destroy();
    }
    float level = 0;
    // Static, so that the texts can still be read after the component has been destroyed. They
    // also outlast a test, which is why the fixture clears them.
    static inline std::vector<std::string> heard;
};
REGISTER_COMPONENT(Listener);

// Plays the next state as soon as a clip activates it.
class Successor : public Component {
public:
    void OnShow() override { GetObject().Parent()->Get<Animator>()->Play("idle"); }
};
REGISTER_COMPONENT(Successor);

class Animators : public Stage {
protected:
    Animators() {
        Listener::heard.clear();
        Resources::Get().SetRoot(folder);
        // A key is a time and a value, optionally followed by two slopes. The x position starts at
        // -100 and rises by 100 a second, which makes the path straight. The track "." is the
        // object itself, other tracks are its children, and "Missing" has no child on purpose.
        Write("piece.animator.json", R"({"start": "idle", "states": {
            "idle": {"tracks": {"Board": {"Image.enabled": true}}},
            "enter": {"length": 1, "tracks": {"Board": {"position.x": "0 -100 100 100, 1 0 100 100",
                                                        "active": "0 0, 0.5 1"},
                                              ".": {"Listener.level": "0 0, 1 10"},
                                              "Missing": {"alpha": 1}},
                      "calls": [[0, "Listener.Hear", "begin"], [1, "Listener.Hear", "end"]]},
            "round": {"length": 0.5, "loop": true, "offset": "Offset",
                      "tracks": {"Board": {"rotation": "0 0 720 720, 0.5 360 720 720"}},
                      "calls": [[0.25, "Listener.Hear", "half"]]},
            "zoom": {"blend": "Zoom", "clips": {
                "0": {"length": 1, "tracks": {"Board": {"scale": 1}}},
                "2": {"length": 1, "tracks": {"Board": {"scale": 3, "alpha": 0.5}}}}},
            "last": {"length": 0.1, "calls": [[0.05, "Listener.Hear", "destroy"], [0.1, "Listener.Hear", "dead"]]}
        }})");
    }
    void Write(const std::string& name, const std::string& text) { std::ofstream(folder / name) << text; }

    // As a member it exists before the constructor's body runs, which uses it as the resource root
    // and writes the first file into it.
    const TempFolder folder;
};

TEST_F(Animators, KeepWritingTheirState) {
    Object& piece = Build(
        "<object name='piece'><Animator states='piece'/><Listener/><image name='Board' "
        "enabled='false'/></object>");
    auto& animator = *piece.Get<Animator>();
    const Ref<Object> board = piece.Find("Board");
    driver.Step();
    EXPECT_TRUE(board->Get<Image>()->IsEnabled());
    // A change from outside lasts only until the next frame, because the current state writes its
    // values again.
    board->Get<Image>()->SetEnabled(false);
    driver.Step();
    EXPECT_TRUE(board->Get<Image>()->IsEnabled());

    // Frozen at its start, it makes no calls yet.
    animator.speed = 0;
    animator.Play("enter");
    driver.Step();
    EXPECT_TRUE(Listener::heard.empty());
    animator.speed = 1;
    EXPECT_EQ(board->GetRect().AnchoredPosition().x, -100);
    EXPECT_FALSE(board->IsActive());
    driver.StepSeconds(0.75);
    // -100 + 0.75 * 100 = -25. The tolerance allows for whole frames.
    EXPECT_NEAR(board->GetRect().AnchoredPosition().x, -25, 0.1);
    EXPECT_TRUE(board->IsActive());
    EXPECT_GT(piece.Get<Listener>()->level, 5);
    // Hiding the object keeps the state and its time.
    piece.SetActive(false);
    // An inactive object ignores this request, so "enter" is still the state afterwards.
    animator.Play("idle");
    driver.StepSeconds(1);
    piece.SetActive(true);
    EXPECT_EQ(animator.CurrentState(), Animator::Id("enter"));
    // 0.75 + 0.5 seconds is beyond the clip's length of 1, so it holds its last key and has made
    // its call at the end.
    driver.StepSeconds(0.5);
    EXPECT_EQ(board->GetRect().AnchoredPosition().x, 0);
    // Only x has a track, so the next frame resets x to 0 and leaves y at 9.
    board->GetRect().SetAnchoredPosition({50, 9});
    driver.Step();
    EXPECT_EQ(board->GetRect().AnchoredPosition(), glm::vec2(0, 9));
    EXPECT_THAT(Listener::heard, ElementsAre("begin", "end"));
    EXPECT_TRUE(driver.Logged("has no part \"Missing\""));

    // A held pose, blended states, and looping ones.
    animator.speed = 0;
    // 1 lies midway between the clips at 0 and 2, so the scale is (1 + 3) / 2 = 2.
    animator.SetFloat("Zoom", 1);
    animator.Play("zoom", -1, 0.3f);
    driver.Step(3);
    EXPECT_EQ(board->GetTransform().LocalScale().x, 2);
    EXPECT_EQ(animator.Progress(), 0.3f);
    animator.speed = 1;
    animator.SetFloat("Offset", 0.5f);
    animator.Play("round");
    driver.StepSeconds(1.1);
    // The offset of half a loop gives 180 degrees. 1.1 seconds are 2.2 loops of 0.5 seconds, and
    // the remaining 0.2 loop gives 72. The state starts on the first frame without advancing,
    // which takes off 1/60 second, or 12 degrees.
    EXPECT_NEAR(board->GetTransform().LocalRotation().z, 180 + 36 * 2 - 12, 1);
    EXPECT_THAT(Listener::heard, ElementsAre("begin", "end", "half", "half"));

    animator.Play("nowhere");
    EXPECT_EQ(animator.CurrentState(), Animator::Id("round"));
    animator.Play("last");
    driver.StepSeconds(0.5);
    // The call at 0.05 destroys the object, so the one at 0.1 must not follow.
    EXPECT_EQ(Listener::heard.back(), "destroy");
}

TEST_F(Animators, CanChangeTheStateWhileTheyApplyAPose) {
    Object& piece = Build(
        "<object name='piece'><Animator states='piece'/><Listener/>"
        "<image name='Board' active='false'><Successor/></image></object>");
    auto& animator = *piece.Get<Animator>();
    // Starting at 0.6 passes the key at 0.5 that activates the board. The first step therefore
    // shows Successor, which plays "idle" while the pose of "enter" is being applied. The call at
    // 0 was skipped, and the one at 1 is never reached.
    animator.Play("enter", -1, 0.6f);
    driver.Step();
    EXPECT_EQ(animator.CurrentState(), Animator::Id("idle"));
    EXPECT_TRUE(Listener::heard.empty());
}

TEST_F(Animators, TimelinesReportTheirEnd) {
    Write("load.clip.json", R"({"length": 2, "tracks": {".": {"alpha": "0 0 0.5 0.5, 2 1 0.5 0.5"}}})");
    Object& panel = Build("<object name='panel'><Group/><Timeline clip='load'/></object>");
    auto& timeline = *panel.Get<Timeline>();
    int ends = 0;
    timeline.onStopped.Add([&] {
        ++ends;
        panel.Destroy();
    });
    // Three quarters of 2 seconds is 1.5, where alpha is 1.5 * 0.5 = 0.75. Evaluate applies this
    // without starting playback, so the 3 seconds that follow change nothing.
    timeline.SetTime(timeline.Length() * 0.75f);
    timeline.Evaluate();
    EXPECT_EQ(panel.Get<Group>()->alpha, 0.75f);
    driver.StepSeconds(3);
    EXPECT_EQ(ends, 0);
    timeline.Play();
    // 0.5 seconds are left, so the end comes between this step and the next. The handler then
    // destroys the panel together with the timeline that is calling it.
    driver.StepSeconds(0.4);
    EXPECT_EQ(ends, 0);
    driver.StepSeconds(0.2);
    EXPECT_EQ(ends, 1);
}

TEST_F(Animators, OfWidgetsPlayBothWays) {
    Object& bubble = Build(R"(<object name='bubble'><Group/><UIAnimator title='In'>
        <move from='0 -300 0' to='0 100 0' seconds='0.2' ease='Linear'/><scale to='2 2 2' seconds='0.1' ease='Linear'/>
        <fade from='0' to='1' delay='0.1' seconds='0.1' ease='Linear'/></UIAnimator></object>)");
    auto& animator = *bubble.Get<UIAnimator>();
    std::vector<std::string> events;
    animator.onStarted.Add([&] { events.push_back("started"); });
    animator.onStopped.Add([&] { events.push_back("stopped"); });
    animator.onFinished.Add([&] { events.push_back("finished"); });
    const auto expect = [&](float y, float scale, float alpha) {
        EXPECT_NEAR(bubble.GetRect().AnchoredPosition().y, y, 0.1);
        EXPECT_NEAR(bubble.GetRect().LocalScale().x, scale, 0.01);
        EXPECT_NEAR(bubble.Get<Group>()->alpha, alpha, 0.01);
    };
    // Jumps to the middle, 0.1 of 0.2 seconds: y is -300 + 400 / 2 = -100, the scale is finished
    // and the fade is just starting. A range without length raises no events.
    animator.PlayFromTo(0.5f, 0.5f);
    expect(-100, 2, 0);
    EXPECT_TRUE(events.empty());
    bubble.GetRect().SetLocalScale(1);
    animator.Play();
    expect(-300, 1, 0);
    // Nine frames are 0.15 seconds, or three quarters: y is -300 + 300 = 0, and the fade is
    // halfway after its delay of 0.1.
    driver.Step(9);
    expect(0, 2, 0.5f);
    animator.PlayFromTo(0.75f, 0);
    expect(0, 2, 0.5f);
    // Six frames back from 0.15 lead to 0.05 seconds, a quarter of the move and half of the
    // scaling.
    driver.Step(6);
    expect(-200, 1.5f, 0);
    driver.Step(3);
    expect(-300, 1, 0);
    // The second start replaces the first playback, which reports no end of its own.
    EXPECT_THAT(events, ElementsAre("started", "started", "stopped", "finished"));
    EXPECT_FALSE(animator.IsPlaying());
}

}  // namespace
}  // namespace engine
