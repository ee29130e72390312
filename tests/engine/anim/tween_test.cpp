#include "engine/anim/tween.h"

#include <gmock/gmock.h>

#include "engine/core/random.h"
#include "engine/render/image.h"
#include "tests/engine/stage.h"

namespace engine {
namespace {

using testing::ElementsAre;

class Tweens : public Stage, public Tracked {
protected:
    Object& card = Build("<image name='card' sprite='white'/>");
    Rect& rect = card.GetRect();
    std::vector<std::string> calls;

    std::function<void()> Note(std::string name) {
        return [this, name = std::move(name)] { calls.push_back(name); };
    }
    void After(int frames, float x) {
        driver.Step(frames);
        EXPECT_NEAR(rect.AnchoredPosition().x, x, 0.01);
    }
};

TEST_F(Tweens, MoveFromTheNextFrameToTheExactEnd) {
    Tween::MoveAnchored(&card, {60, kKeep}, 1).SetEase(Ease::Linear).OnComplete(this, Note("end"));
    // Moving the card meanwhile changes neither the start value nor the other axis.
    rect.SetAnchoredPosition({-500, 7});
    EXPECT_EQ(rect.AnchoredPosition().x, -500);
    After(1, 1);
    After(58, 59);
    EXPECT_TRUE(calls.empty());
    driver.Step();
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(60, 7));
    EXPECT_THAT(calls, ElementsAre("end"));

    // After a delay the tween starts from the value at that time.
    Tween::MoveAnchored(&card, {0, 0}, 0.5f).SetDelay(0.5f).SetEase(Ease::Linear);
    rect.SetAnchoredPosition({100, 0});
    After(30 + 15, 50);
    card.SetActive(false);
    After(15, 0);

    // A curve may end at another value than the target. If two tweens change the same value, the later one
    // wins.
    Curve hop;
    FromText("0 0, 0.5 1, 1 0", hop);
    Tween::Scale(&card, 3, 0.2f).SetEase(hop);
    Tween::MoveAnchored(&card, {100, 0}, 0.2f);
    Tween::MoveAnchored(&card, {-100, 0}, 0.2f).SetEase(Ease::Linear);
    After(6, -50);
    EXPECT_NEAR(card.GetTransform().LocalScale().x, 3, 0.01);
    After(6, -100);
    EXPECT_EQ(card.GetTransform().LocalScale().x, 1);
}

TEST_F(Tweens, WithoutLengthEndAtOnce) {
    Tween::MoveAnchored(&card, {50, 0}, 0).OnComplete(this, Note("end"));
    EXPECT_EQ(rect.AnchoredPosition().x, 50);
    EXPECT_TRUE(calls.empty());
    driver.Step();
    EXPECT_THAT(calls, ElementsAre("end"));

    Tween::MoveAnchored(&card, {90, 0}, 0).SetDelay(0.1f);
    EXPECT_EQ(rect.AnchoredPosition().x, 50);
    driver.StepSeconds(0.2);
    EXPECT_EQ(rect.AnchoredPosition().x, 90);
}

TEST_F(Tweens, SurviveWhatTheirCallbacksDo) {
    Object& doomed = Build("<image name='doomed'/>");
    Object& other = Build("<image name='other'/>");
    Tween killed = Tween::Scale(&other, 2, 0.1f).OnComplete(this, Note("never"));
    Tween completed = Tween::Fade(other.Get<Image>(), 0, 5).OnComplete(this, [&] {
        calls.push_back("inner");
        completed.Complete();
        other.Destroy();
    });
    Tween::Scale(&doomed, 2, 0.05f).OnUpdate(this, [&] { doomed.Destroy(); }).OnComplete(this, Note("never"));
    Tween::Scale(&card, 2, 0.05f).OnComplete(this, [&] {
        calls.push_back("outer");
        killed.Kill();
        completed.Complete();
        Tween::Scale(&card, 1, 0.05f).OnComplete(this, Note("next"));
        throw std::runtime_error("a callback that fails");
    });
    Tween::Rotate(&card, {0, 0, 90}, 0.05f).OnComplete(this, Note("after the failure"));
    driver.StepSeconds(0.3);
    EXPECT_THAT(calls, ElementsAre("outer", "inner", "after the failure", "next"));
    EXPECT_TRUE(driver.Logged("a callback that fails"));
}

TEST_F(Tweens, ContinueWhenTheirTransformIsReplaced) {
    Object& piece = Object::Create("piece");
    Tween::MoveLocal(&piece, {5, 0, 0}, 0.1f);
    driver.Step();
    piece.Add<Image>();  // an image needs a rectangle instead of the plain transform
    driver.StepSeconds(0.2);
    EXPECT_EQ(piece.GetTransform().LocalPosition(), Vec3(5, 0, 0));
}

TEST_F(Tweens, AreControlledByObjectAndKind) {
    const Ref<Image> image = card.Get<Image>();
    const auto start = [&] {
        calls.clear();
        Tween::MoveAnchored(image, {10, 0}, 1).OnComplete(this, Note("moved"));
        Tween::Tint(image, {1, 0, 0, 0.5f}, 1).OnComplete(this, Note("tinted"));
    };
    start();
    Tween::CompleteOn(&card, TweenKind::Position);
    EXPECT_THAT(calls, ElementsAre("moved"));
    EXPECT_EQ(rect.AnchoredPosition().x, 10);
    EXPECT_FALSE(Tween::IsRunningOn(&rect, TweenKind::Position));
    EXPECT_TRUE(Tween::IsRunningOn(&rect));
    Tween::CompleteSilentlyOn(image);
    EXPECT_EQ(image->GetColor(), Color(1, 0, 0, 0.5f));
    start();
    Tween::KillOn(image);
    driver.StepSeconds(2);
    EXPECT_TRUE(calls.empty());
}

TEST_F(Tweens, ShakeBackToRest) {
    rect.SetAnchoredPosition({10, 20});
    float widest = 0;
    const auto shake = [&](int frames) {
        Tween::ShakePosition(&card, 0.5f, {.strength = {50, 0, 0}, .vibrato = 30});
        for (int i = 0; i < frames; ++i) {
            driver.Step();
            widest = std::max(widest, std::abs(rect.AnchoredPosition().x - 10));
            EXPECT_EQ(rect.AnchoredPosition().y, 20);
        }
    };
    for (const int frames : {7, 11, 40}) shake(frames);
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(10, 20));
    EXPECT_GT(widest, 20);
    EXPECT_LE(widest, 50);
    shake(5);
    Tween::KillOn(&card);
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(10, 20));
}

TEST_F(Tweens, PlayInSequence) {
    Sequence()
        .Append(Tween::MoveAnchored(&card, {100, 0}, 0.1f).OnComplete(this, Note("there")))
        .Join(Tween::Scale(&card, 2, 0.05f).OnComplete(this, Note("large")))
        .Call(this, Note("turn"))
        .Append(Tween::MoveAnchored(&card, {0, 0}, 0.1f).OnComplete(this, Note("back")))
        .OnComplete(this, Note("end"));
    Sequence().OnComplete(this, Note("empty"));
    driver.StepSeconds(0.3);
    EXPECT_THAT(calls, ElementsAre("empty", "large", "there", "turn", "back", "end"));
    EXPECT_EQ(rect.AnchoredPosition().x, 0);

    // The tweens of a sequence can be found like others, and it ends with its last target.
    Sequence orphan;
    orphan.Append(Tween::Scale(&card, 1, 0.1f)).Call(this, Note("never"));
    EXPECT_TRUE(Tween::IsRunningOn(&card));
    calls.clear();
    card.Destroy();
    EXPECT_FALSE(orphan.IsRunning());
    driver.StepSeconds(0.3);
    EXPECT_TRUE(calls.empty());
}

class Counter : public Component {
public:
    void OnShow() override { StartRoutine(Count()); }
    Routine Count() {
        co_await Tween::Value(this, 0, 20'000'001, 0.1f, [this](int value) { shown = value; });
        done = true;
    }
    int shown = 0;
    bool done = false;
};

TEST_F(Tweens, CountForARoutineThatWaits) {
    auto& counter = card.Add<Counter>();
    driver.Step(3);
    EXPECT_GT(counter.shown, 0);
    EXPECT_FALSE(counter.done);
    driver.Step(6);
    EXPECT_EQ(counter.shown, 20'000'001);
    EXPECT_TRUE(counter.done);
}

}  // namespace
}  // namespace engine
