#include "engine/engine.h"
#include "tests/Run.h"
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {
class Service : public Ref {};
}  // namespace

TEST(FrameTest, PostedWorkRunsInTheNextFrameAlsoWhenItPostsAgainOrTheGameIsPaused) {
    std::string order;
    pauseGame();
    post([&] {
        order += "a";
        post([&] { order += "c"; });
    });
    std::thread([&] { post([&] { order += "b"; }); }).join();
    step(0);
    EXPECT_EQ(order, "ab");
    step(0);
    EXPECT_EQ(order, "abc");
    resumeGame();
}

TEST(FrameTest, APausedGameGoesOnWhenThePlayerComesBack) {
    auto* service = new Service;
    bool hasRun = false;
    scheduleOnce(service, "timer", [&] { hasRun = true; });
    pauseGame();
    step(1);
    EXPECT_FALSE(hasRun);
    enterBackground();
    enterForeground();
    step(1);
    EXPECT_TRUE(hasRun);
    service->release();
}

TEST(FrameTest, AFrameWaitsForOutstandingWork) {
    bool answered = false;
    std::thread worker([&, outstanding = std::make_unique<OutstandingWork>()]() mutable {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        post([&] { answered = true; });
        outstanding = nullptr;
    });
    step(1 / 60.f);
    EXPECT_TRUE(answered);
    worker.join();
}

TEST(FrameTest, TimersCountWholeIntervalsAndEndWithTheirTarget) {
    auto* service = new Service;  // a target need not be a node
    int everySecond = 0, later = 0, replaced = 0;
    schedule(service, "second", [&](float) { ++everySecond; }, 1);
    schedule(service, "thrice", [&](float) { ++later; }, 0.1f, 2, 0.5f);
    scheduleOnce(service, "once", 0.2f, [&] { ++replaced; });
    scheduleOnce(service, "once", 0.2f, [&] { replaced += 10; });
    run(3);
    EXPECT_EQ(everySecond, 3);
    EXPECT_EQ(later, 3);
    EXPECT_EQ(replaced, 10);

    // A timer may schedule its own key again, and release its target.
    scheduleOnce(service, "self", [&] { scheduleOnce(service, "self", [&] { service->release(); }); });
    run(2);
    EXPECT_EQ(everySecond, 3);
}

TEST(FrameTest, AnEndedTimerMayHoldTheLastReferenceToAnObjectWithTimers) {
    RefPtr<Service> service = make<Service>(), other = make<Service>();
    int ticks = 0;
    schedule(other, "other", [](float) {});
    scheduleOnce(service, "once", 0.1f, [other] {});
    schedule(service, "ticks", [&](float) { ++ticks; });
    other = nullptr;
    run(1);
    EXPECT_EQ(ticks, 60);
}

TEST(EventsTest, AHandlerMayHoldTheLastReferenceToAnotherListener) {
    struct Receiver : Ref {
        EventListener listener;
    };
    constexpr Event<> ping{"ping"};
    int heard = 0;
    RefPtr<Receiver> receiver = make<Receiver>();
    EventListener holder(ping, [receiver] {}), other(ping, [&] { heard += 1; });
    receiver->listener = EventListener(ping, [&] { heard += 10; });
    receiver = nullptr;
    drainReleasePool();
    holder = {};  // deletes the Receiver, and so its listener, which would add 10 to `heard`
    dispatchEvent(ping);
    EXPECT_EQ(heard, 1);
}

TEST(EventsTest, AListenerNeverMisreadsAnotherPayload) {
    int heard = 0;
    constexpr Event<int> number{"ping"};
    constexpr Event<std::string> word{"ping"};
    EventListener listener(number, [&](int value) { heard += value; });
    expectError("another payload of the event ping");
    dispatchEvent(word, "pong");
    dispatchEvent(number, 2);
    EXPECT_EQ(heard, 2);
}

TEST(EventsTest, AListenerMayRemoveAndAddOthersWhileAnEventIsDispatched) {
    std::string heard;
    constexpr Event<int> ping{"ping"};
    EventListener late, second;
    EventListener first(ping, [&] {
        heard += "1";
        second = {};
        if (heard == "1") late = EventListener(ping, [&](int number) { heard += std::to_string(number); });
    });
    second = EventListener(ping, [&] { heard += "2"; });
    dispatchEvent(ping, 0);
    EXPECT_EQ(heard, "1");
    dispatchEvent(ping, 3);
    EXPECT_EQ(heard, "113");
}
