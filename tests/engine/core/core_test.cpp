#include <fcntl.h>
#include <gmock/gmock.h>
#include <unistd.h>

#include <map>

#include "engine/core/clock.h"
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/main_thread_queue.h"

namespace engine {
namespace {

struct Speaker {
    virtual ~Speaker() = default;
    virtual int Speak() = 0;
};

struct Person : Tracked, Speaker {
    int Speak() override { return ++spoken; }
    void Hear(int value) { heard += value; }
    int spoken = 0, heard = 0;
};

TEST(Ref, EmptiesWithItsTargetAndKeepsItsIdentity) {
    auto person = std::make_unique<Person>();
    Ref<Person> ref(person.get());
    Ref<Speaker> speaker = ref;
    std::map<Ref<Person>, int> byPerson{{ref, 7}};
    EXPECT_EQ(speaker->Speak(), 1);

    person.reset();
    auto stranger = std::make_unique<Person>();  // reuses the slot of the destroyed one
    EXPECT_FALSE(ref);
    EXPECT_FALSE(speaker);
    EXPECT_THAT([&] { speaker->Speak(); },
                testing::ThrowsMessage<NullReference>(testing::HasSubstr("Speaker used")));
    EXPECT_EQ(byPerson.at(ref), 7);
    EXPECT_FALSE(byPerson.contains(Ref<Person>(stranger.get())));
}

TEST(Event, SurvivesListenersThatChangeIt) {
    auto event = std::make_unique<Event<int>>();
    std::string trace;
    auto owner = std::make_unique<Person>();
    Connection second;
    event->Add([&](int) {
        trace += 'a';
        second.Disconnect();
        owner.reset();
        event->Add([&](int) { trace += 'x'; });
    });
    second = event->Add([&](int) { trace += 'b'; });
    event->Add(owner.get(), [&](int) { trace += 'c'; });
    event->Add([&](int) {
        trace += 'd';
        event.reset();
    });
    event->Add([&](int) { trace += 'e'; });
    event->Raise(1);
    EXPECT_EQ(trace, "ad");
}

TEST(Event, RemovesTheSameMethodOnceEach) {
    Event<int> event;
    Person person;
    event.Add(&person, &Person::Hear);
    event.Add(&person, &Person::Hear);
    event.Remove(&person, &Person::Hear);
    event.Raise(5);
    EXPECT_EQ(person.heard, 5);
    event.Remove(&person, &Person::Hear);
    event.Remove(&person, &Person::Hear);
    EXPECT_FALSE(event.HasListeners());
}

TEST(Event, AFailingListenerStopsRaiseButNotRaiseEach) {
    Event<> event;
    int reached = 0;
    event.Add([] { throw std::runtime_error("broken"); });
    event.Add([&] { ++reached; });
    EXPECT_THROW(event.Raise(), std::runtime_error);
    EXPECT_EQ(reached, 0);
    event.RaiseEach("test event");
    EXPECT_EQ(reached, 1);
}

TEST(MainThreadQueue, RunsWhatWasWaitingWhenTheFrameBegan) {
    MainThreadQueue queue;
    std::string trace;
    queue.Post([&] {
        trace += 'a';
        queue.Post([&] { trace += 'c'; });
    });
    queue.Post([] { throw 1; });
    queue.TakeBatch();
    queue.Post([&] { trace += 'b'; });
    queue.RunBatch();
    EXPECT_EQ(trace, "a");
    queue.TakeBatch();
    queue.RunBatch();
    EXPECT_EQ(trace, "abc");
}

TEST(Log, DoesNotThrowWhenTheDiskIsFull) {
    const int output = dup(STDERR_FILENO), full = open("/dev/full", O_WRONLY);
    dup2(full, STDERR_FILENO);
    EXPECT_NO_THROW(log::Error("nobody reads this"));
    dup2(output, STDERR_FILENO);
    close(output);
    close(full);
}

TEST(Clock, ClampsLongFramesButNotRealTime) {
    ManualClock clock;
    clock.BeginFrame();
    clock.Advance(10);
    clock.BeginFrame();
    EXPECT_NEAR(clock.FrameTime(), 1.0 / 3, 1e-6);
    EXPECT_EQ(clock.RealTime(), 10);
}

}  // namespace
}  // namespace engine
