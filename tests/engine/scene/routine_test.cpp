#include "engine/scene/routine.h"

#include <gtest/gtest.h>

#include "engine/testing/driver.h"

namespace engine {
namespace {

class Worker : public Component {};

class Leaver : public Component {
public:
    void OnHide() override {
        last = StartRoutine([]() -> Routine {
            for (;;) co_await NextFrame();
        });
    }
    static inline RoutineHandle last;
};

struct Flag : Wait {
    bool IsOver() override { return over; }
    bool over = false;
};

class RoutineTest : public testing::Test {
protected:
    // Runs some frames. Returns the trace since the last call, with frames separated by "|".
    std::string Frames(int count) {
        std::string frames = std::exchange(trace, "");
        for (int i = 0; i < count; ++i) {
            driver.Step();
            frames += "|" + std::exchange(trace, "");
        }
        return frames;
    }

    Driver driver;
    Object& object = Object::Create("worker");
    Worker& worker = object.Add<Worker>();
    std::string trace;
};

TEST_F(RoutineTest, TheCompletionHandlerRunsUnlessTheRoutineIsStopped) {
    const auto reveal = [this]() -> Routine {
        trace += "moves ";
        co_await NextFrame();
    };
    const auto ending = [this] { trace += "done "; };
    const struct {
        std::string name, trace;
        std::function<void()> act;
    } cases[] = {
        {"to its end", "moves done ", [&] { worker.StartRoutine(reveal, ending), driver.Step(); }},
        {"hidden midway", "moves done ",
         [&] { worker.StartRoutine(reveal, ending), object.SetActive(false); }},
        {"hidden by its own step", "hides moves done ",
         [&] {
             const auto hide = [this]() -> Routine {
                 trace += "hides ";
                 object.SetActive(false);
                 trace += "moves ";
                 co_await NextFrame();
             };
             worker.StartRoutine(hide, ending);
         }},
        {"hidden before", "done ", [&] { object.SetActive(false), worker.StartRoutine(reveal, ending); }},
        {"stopped", "moves ", [&] { worker.StartRoutine(reveal, ending).Stop(); }},
        {"failed", "done ",
         [&] {
             const auto fail = []() -> Routine {
                 co_await NextFrame();
                 throw std::runtime_error("no picture");
             };
             worker.StartRoutine(fail, ending), driver.Step();
         }},
    };
    for (const auto& [name, expected, act] : cases) {
        object.SetActive(true);
        act();
        driver.Step();
        EXPECT_EQ(std::exchange(trace, ""), expected) << name;
    }
}

TEST_F(RoutineTest, WaitsEndInTheirFrame) {
    const auto flag = std::make_shared<Flag>();
    flag->over = true;
    int asked = 0;
    const struct {
        std::string name, frames;
        std::function<Routine()> start;
    } cases[] = {
        {"next frame", "a|b|c|",
         [&]() -> Routine {
             trace += 'a';
             co_await NextFrame();
             trace += 'b';
             co_await NextFrame();
             trace += 'c';
         }},
        {"0 s", "a|b||",
         [&]() -> Routine {
             trace += 'a';
             co_await Seconds(0);
             trace += 'b';
         }},
        {"three frames", "|||b",
         [&]() -> Routine {
             co_await Seconds(0.05f);
             trace += 'b';
         }},
        {"real time", "||b|",
         [&]() -> Routine {
             co_await RealSeconds(0.02);
             trace += 'b';
         }},
        {"a test, first asked in the next frame", "||b|",
         [&]() -> Routine {
             co_await Until([&] { return ++asked == 2; });
             trace += 'b';
         }},
        {"something over already", "|b||",
         [&]() -> Routine {
             co_await flag;
             trace += 'b';
         }},
        {"end of frame", "a|b|c|",
         [&]() -> Routine {
             trace += 'a';
             co_await EndOfFrame();
             trace += 'b';
             co_await EndOfFrame();
             trace += 'c';
         }},
    };
    for (const auto& [name, frames, start] : cases) {
        SCOPED_TRACE(name);
        const RoutineHandle handle = worker.StartRoutine(start);
        EXPECT_EQ(Frames(3), frames);
        EXPECT_FALSE(handle.IsRunning());
    }
}

TEST_F(RoutineTest, EndForGoodWithTheirObject) {
    Object& parent = Object::Create("parent");
    object.SetParent(&parent, Keep::Local);
    const auto tick = [&]() -> Routine {
        for (;;) {
            trace += 't';
            co_await NextFrame();
        }
    };
    RoutineHandle handle = worker.StartRoutine(tick);
    worker.SetEnabled(false);
    EXPECT_EQ(Frames(1), "t|t");
    parent.SetActive(false);
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_FALSE(worker.StartRoutine(tick).IsRunning());
    parent.SetActive(true);
    EXPECT_EQ(Frames(2), "||");

    handle = worker.StartRoutine(tick);
    object.Destroy();
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(Frames(1), "t|");

    Object::Create("leaver").Add<Leaver>().Destroy();
    EXPECT_FALSE(Leaver::last.IsRunning()) << "nobody is left to run it";
}

// The locals of a stopped routine must be destroyed, but not while the routine is on the stack. Its captures
// must outlive them.
TEST_F(RoutineTest, StopFromWithinTakesNoFurtherStep) {
    struct Local {
        std::string& trace;
        std::weak_ptr<char> mark;
        ~Local() { trace += mark.expired() ? '!' : *mark.lock(); }
    };
    RoutineHandle handle;
    for (const bool byDestroying : {false, true}) {
        handle = worker.StartRoutine([&, byDestroying, mark = std::make_shared<char>('~')]() -> Routine {
            const Local local{trace, mark};
            co_await NextFrame();
            byDestroying ? object.Destroy() : handle.Stop();
            trace += 'a';
            co_await RoutineHandle();  // an empty handle, whose wait is already over
            trace += 'x';
        });
        EXPECT_EQ(Frames(2), "|a~|");
        handle.Stop();
        EXPECT_FALSE(handle.IsRunning());
    }
    RoutineHandle().Stop();
}

Routine Fail(std::string& trace) {
    trace += 'f';
    co_await NextFrame();
    throw std::runtime_error("broken");
}

TEST_F(RoutineTest, ErrorsReachTheAwaitingRoutine) {
    worker.StartRoutine([&]() -> Routine {
        try {
            co_await Fail(trace);
        } catch (const std::exception& error) {
            trace += error.what();
        }
        co_await Fail(trace);
        trace += 'x';
    });
    EXPECT_EQ(Frames(3), "f|brokenf||");
    EXPECT_TRUE(driver.Logged("a routine of"));
}

TEST_F(RoutineTest, WaitForOneAnother) {
    RoutineHandle second;
    const auto join = [&](RoutineHandle& other, char mark) {
        return [&, mark]() -> Routine {
            co_await other;
            trace += mark;
        };
    };
    // If a routine ends later in the same step, those that wait for it still continue in that frame.
    RoutineHandle first = worker.StartRoutine([&]() -> Routine {
        co_await NextFrame();
        co_await second;
        trace += '1';
    });
    second = worker.StartRoutine([&]() -> Routine {
        co_await Seconds(0.03f);
        trace += '2';
    });
    EXPECT_EQ(Frames(3), "||21|");
    worker.StartRoutine(join(first, 'a'));
    EXPECT_EQ(Frames(0), "a");

    Object& other = Object::Create("other");
    RoutineHandle endless = other.Add<Worker>().StartRoutine([]() -> Routine {
        for (;;) co_await NextFrame();
    });
    worker.StartRoutine(join(endless, 'b'));
    other.Destroy();
    EXPECT_EQ(Frames(1), "|b");
}

}  // namespace
}  // namespace engine
