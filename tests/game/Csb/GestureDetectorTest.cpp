#include "Module/UI/GestureDetector.h"
#include "engine/base/Clock.h"
#include "engine/engine.h"
#include "tests/Finger.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct RecordingDetector : GestureDetector {
    std::string gestures;
    void onOnceTapped(Vec2) override { gestures += "tap "; }
    void onDoubleTapped(Vec2) override { gestures += "double "; }
    void onSwipeEnded(Vec2 way, Vec2 lastDelta, double seconds) override {
        gestures += "swipe ";
        GestureDetector::onSwipeEnded(way, lastDelta, seconds);
    }
    void onPinchBegan(Vec2) override { gestures += "pinch "; }
    void onPinchEnded() override { gestures += "unpinch "; }
    void onPinchScaled(Vec2, float scaled) override { ratio = scaled; }
    void onSwipeMoved(Vec2 delta) override { panned += delta.x; }
    float ratio = 0, panned = 0;
};

class GestureDetectorTest : public testing::Test {
protected:
    GestureDetectorTest() {
        holdDeviceTime(1'700'000'000);
        RefPtr<Scene> scene = make<Scene>();
        auto* touched = make<Node>();
        scene->addChild(touched);
        detector.initGestureDetector(touched);
        replaceScene(scene);
        run(0.1);
    }
    ~GestureDetectorTest() override {
        replaceScene(make<Scene>());
        run(0.1);
    }
    // `distance`: to the right.
    static void touch(float distance, TouchPhase end = TouchPhase::Ended) {
        Finger finger;
        finger.down({100, 100});
        finger.moveTo({100 + distance, 100}, 1);
        finger.touch(end, finger.position);
    }

    RecordingDetector detector;
};

TEST_F(GestureDetectorTest, TapsDoubleTapsAndSwipesDifferByTimeAndDistance) {
    struct {
        const char* name;
        std::function<void()> touches;
        const char* gestures;
    } cases[] = {
        {"a short touch", [] { touch(0); }, "tap "},
        {"nearly a swipe", [] { touch(19); }, "tap "},
        {"just a swipe", [] { touch(20); }, "swipe "},
        {"two taps in time",
         [] {
             touch(0);
             run(0.22);
             touch(0);
         },
         "double "},
        {"two taps too slow",
         [] {
             touch(0);
             run(0.26);
             touch(0);
         },
         "tap tap "},
        {"a tap right after a swipe",
         [] {
             touch(50);
             touch(0);
         },
         "swipe tap "},
        {"a tap that the system cancels", [] { touch(0, TouchPhase::Cancelled); }, ""},
        {"a swipe that the system cancels", [] { touch(100, TouchPhase::Cancelled); }, ""},
        {"a tap right after a cancelled one",
         [] {
             touch(0, TouchPhase::Cancelled);
             touch(0);
         },
         "tap "},
    };
    for (auto& [name, touches, gestures] : cases) {
        detector.gestures.clear();
        touches();
        run(1);
        EXPECT_EQ(detector.gestures, gestures) << name;
    }
}

TEST_F(GestureDetectorTest, AfterAPinchTheFingerThatStaysPans) {
    Finger first, second{1};
    first.down({100, 100}, 0);
    second.down({200, 100});
    second.up();
    first.moveTo({180, 100}, 1);
    first.up();
    run(1);
    EXPECT_EQ(detector.gestures, "pinch unpinch ");
    EXPECT_EQ(detector.panned, 80);
}

TEST_F(GestureDetectorTest, AThumbThatRestsAtTheEdgeOfTheScreenDoesNotPinch) {
    struct {
        const char* name;
        float x;
        double seconds;
        float distance;
        const char* gestures;
    } cases[] = {{"a thumb", 610, 1, 10, "tap "},
                 {"a pinch from the edges", 610, 0.1, 0, "pinch unpinch "},
                 {"a slow pinch", 400, 1, 0, "pinch unpinch "},
                 {"a swipe that becomes a pinch", 610, 1, 100, "pinch unpinch "}};
    for (auto& [name, x, seconds, distance, gestures] : cases) {
        detector.gestures.clear();
        Finger first, other{1};
        first.down({x, 500 + distance}, seconds);
        first.moveTo({x, 500});
        other.down({300, 500});
        other.up(0.5);
        first.moveTo({x, 400});
        first.up(0.5);
        EXPECT_EQ(detector.gestures, gestures) << name;
    }
}

TEST_F(GestureDetectorTest, AfterAQuickSwipeTheScreenGlidesEquallyFarAtAnyFrameRate) {
    for (float frame : {1 / 60.f, 1 / 30.f, 1 / 10.f}) {
        Finger finger;
        finger.down({100, 100}, 0.05);
        finger.moveTo({200, 100}, 1, 0.05);
        finger.up();
        detector.panned = 0;
        auto glide = [frame](float seconds) {
            for (float passed = frame / 2; passed < seconds; passed += frame) step(frame);
        };
        glide(0.2f);
        EXPECT_NEAR(detector.panned, 179, 1) << frame;
        glide(1);
        EXPECT_NEAR(detector.panned, 243, 4) << frame;
    }
}

// After a long frame, the phone reports all its touches at once. If a slow swipe then counted as a fast one, the screen
// would glide on.
TEST_F(GestureDetectorTest, ASlowSwipeDuringALongFrameDoesNotGlide) {
    for (auto [frame, isOver] : {std::pair{0.5f, true}, {0.5f, false}, {1 / 60.f, true}}) {
        detector.panned = 0;
        Finger finger;
        finger.down({100, 100}, 0);
        finger.moveTo({400, 100}, 1, 0);
        if (isOver) finger.up(0);
        step(frame);
        run(0.04);
        if (!isOver) finger.up();
        run(1);
        EXPECT_EQ(detector.panned, 300);
    }
}

TEST_F(GestureDetectorTest, TheRatioOfAPinchIsThatOfItsDistancesNowAndAtItsBeginning) {
    for (auto [apart, ratio] : {std::pair{100.f, 1.5f}, {0.f, 1.f}}) {
        Finger first, second{1};
        first.down({100, 100}, 0);
        second.down({100 + apart, 100});
        second.moveTo({250, 100});
        second.up(0);
        first.up();
        run(1);
        EXPECT_EQ(detector.ratio, ratio);
    }
}

}  // namespace
