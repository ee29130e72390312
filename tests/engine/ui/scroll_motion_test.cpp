#include "engine/ui/scroll_motion.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

namespace engine {
namespace {

ScrollMotion Content() {
    ScrollMotion motion;
    motion.high = 5000;
    return motion;
}

// Returns the positions at every 1/30 s of a fling beyond the end, for a display's frame rate.
std::vector<float> Fling(int framesPerSecond) {
    ScrollMotion motion = Content();
    motion.JumpTo(4000);
    motion.SetVelocity(3000);
    std::vector<float> places;
    for (int i = 1; i <= 2 * framesPerSecond; ++i) {
        motion.Step(1.f / static_cast<float>(framesPerSecond));
        if (i % (framesPerSecond / 30) == 0) places.push_back(motion.Position());
    }
    EXPECT_EQ(motion.Position(), 5000);
    EXPECT_EQ(motion.Velocity(), 0);
    return places;
}

TEST(ScrollMotion, DoesNotDependOnTheFrameRate) {
    const auto slow = Fling(60), fast = Fling(240);
    for (std::size_t i = 0; i < slow.size(); ++i) EXPECT_NEAR(slow[i], fast[i], 12) << i;
}

TEST(ScrollMotion, ResistsOverscrollingAndReturnsWithoutOscillating) {
    ScrollMotion motion = Content();
    motion.Grab();
    for (int i = 0; i < 10; ++i) {
        motion.Drag(-100);
        motion.Step(1 / 60.f);
    }
    EXPECT_LT(motion.Position(), -250);
    EXPECT_GT(motion.Position(), -550);
    // If the finger stops before the release, the content has no speed.
    for (int i = 0; i < 20; ++i) motion.Step(1 / 60.f);
    motion.LetGo(1 / 60.f);
    float before = motion.Position();
    for (int i = 0; i < 90; ++i) {
        motion.Step(1 / 60.f);
        EXPECT_GE(motion.Position(), before);
        EXPECT_LE(motion.Position(), 0);
        before = motion.Position();
    }
    EXPECT_EQ(before, 0);
}

// A list that shrinks and grows again, as when a row is folded and unfolded.
TEST(ScrollMotion, SurvivesAnEndThatMovesAwayAgain) {
    ScrollMotion motion = Content();
    motion.JumpTo(5000);
    motion.high = 4500;
    motion.Step(1 / 60.f);
    motion.high = 5000;
    for (int i = 0; i < 60; ++i) motion.Step(1 / 60.f);
    EXPECT_GT(motion.Position(), 4500);
    EXPECT_LE(motion.Position(), 5000);
}

TEST(ScrollMotion, TakesOverTheSpeedOfAShortFlick) {
    ScrollMotion motion = Content();
    motion.Grab();
    for (int i = 0; i < 3; ++i) {
        motion.Drag(30);
        if (i < 2) motion.Step(1 / 60.f);
    }
    motion.LetGo(1 / 60.f);
    EXPECT_NEAR(motion.Velocity(), 1800, 1);
}

TEST(ScrollMotion, MovesSmoothlyByTheFullWheelDistance) {
    ScrollMotion motion = Content();
    motion.Push(150);
    motion.Push(150);
    float most = 0;
    for (int i = 0; i < 90; ++i) {
        const float before = motion.Position();
        motion.Step(1 / 60.f);
        most = std::max(most, motion.Position() - before);
    }
    EXPECT_NEAR(motion.Position(), 300, 3);
    EXPECT_LT(most, 60);
}

}  // namespace
}  // namespace engine
