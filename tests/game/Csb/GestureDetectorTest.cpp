#include "Module/UI/GestureDetector.h"
#include "engine/base/Clock.h"
#include "engine/engine.h"
#include "tests/Finger.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Logs the gestures that it detects.
struct Fingers : GestureDetector {
    std::string told;
    void onOnceTapped(Vec2) override { told += "tap "; }
    void onDoubleTapped(Vec2) override { told += "double "; }
    void onSwipeEnded(Vec2 way, Vec2 lastDelta, double seconds) override {
        told += "swipe ";
        GestureDetector::onSwipeEnded(way, lastDelta, seconds);
    }
    void onPinchBegan(Vec2) override { told += "pinch "; }
    void onPinchEnded() override { told += "unpinch "; }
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
        fingers.initGestureDetector(touched);
        replaceScene(scene);
        run(0.1);
    }
    ~GestureDetectorTest() override {
        replaceScene(make<Scene>());
        run(0.1);
    }
    // A finger comes down, moves so far to the right, and leaves.
    static void touch(float way, TouchPhase end = TouchPhase::Ended) {
        Finger finger;
        finger.down({100, 100});
        finger.moveTo({100 + way, 100}, 1);
        finger.touch(end, finger.place);
    }

    Fingers fingers;
};

TEST_F(GestureDetectorTest, TimeAndWayTellGesturesApart) {
    struct {
        const char* what;
        std::function<void()> touches;
        const char* told;
    } cases[] = {
        {"a short touch", [] { touch(0); }, "tap "},
        {"nearly a swipe", [] { touch(19); }, "tap "},
        {"just a swipe", [] { touch(20); }, "swipe "},
        {"two in time",
         [] {
             touch(0);
             run(0.22);
             touch(0);
         },
         "double "},
        {"two too slow",
         [] {
             touch(0);
             run(0.26);
             touch(0);
         },
         "tap tap "},
        {"one right after a swipe",
         [] {
             touch(50);
             touch(0);
         },
         "swipe tap "},
        {"a tap that the system took away", [] { touch(0, TouchPhase::Cancelled); }, ""},
        {"a swipe that the system took away", [] { touch(100, TouchPhase::Cancelled); }, ""},
        {"a tap right after that",
         [] {
             touch(0, TouchPhase::Cancelled);
             touch(0);
         },
         "tap "},
    };
    for (auto& [what, touches, told] : cases) {
        fingers.told.clear();
        touches();
        run(1);
        EXPECT_EQ(fingers.told, told) << what;
    }
}

TEST_F(GestureDetectorTest, TheLastOfTwoFingersPansAndEndsThePinch) {
    Finger first, second{1};
    first.down({100, 100}, 0);
    second.down({200, 100});
    second.up();
    first.moveTo({180, 100}, 1);
    first.up();
    run(1);
    EXPECT_EQ(fingers.told, "pinch unpinch ");
    EXPECT_EQ(fingers.panned, 80);
}

TEST_F(GestureDetectorTest, AThumbThatRestsAtTheEdgeIsNoFinger) {
    struct {
        const char* what;
        float x;
        double seconds;
        float way;
        const char* told;
    } cases[] = {{"a thumb", 610, 1, 10, "tap "},
                 {"a pinch from the edges", 610, 0.1, 0, "pinch unpinch "},
                 {"a slow pinch", 400, 1, 0, "pinch unpinch "},
                 {"a swipe that becomes a pinch", 610, 1, 100, "pinch unpinch "}};
    for (auto& [what, x, seconds, way, told] : cases) {
        fingers.told.clear();
        Finger first, other{1};
        first.down({x, 500 + way}, seconds);
        first.moveTo({x, 500});
        other.down({300, 500});
        other.up(0.5);
        first.moveTo({x, 400});
        first.up(0.5);
        EXPECT_EQ(fingers.told, told) << what;
    }
}

TEST_F(GestureDetectorTest, AQuickSwipeGlidesOnAlikeAtAnyFrameRate) {
    for (float frame : {1 / 60.f, 1 / 30.f, 1 / 10.f}) {
        Finger finger;
        finger.down({100, 100}, 0.05);
        finger.moveTo({200, 100}, 1, 0.05);
        finger.up();
        fingers.panned = 0;
        auto glide = [frame](float seconds) {
            for (float passed = frame / 2; passed < seconds; passed += frame) step(frame);
        };
        glide(0.2f);
        EXPECT_NEAR(fingers.panned, 179, 1) << frame;
        glide(1);
        EXPECT_NEAR(fingers.panned, 243, 4) << frame;
    }
}

// A busy phone then tells at once what the finger did meanwhile, or all but its end.
TEST_F(GestureDetectorTest, ASwipeDuringALongFrameSeemsNoFaster) {
    for (auto [frame, isOver] : {std::pair{0.5f, true}, {0.5f, false}, {1 / 60.f, true}}) {
        fingers.panned = 0;
        Finger finger;
        finger.down({100, 100}, 0);
        finger.moveTo({400, 100}, 1, 0);
        if (isOver) finger.up(0);
        step(frame);
        run(0.04);
        if (!isOver) finger.up();
        run(1);
        EXPECT_EQ(fingers.panned, 300) << "it does not glide on";
    }
}

TEST_F(GestureDetectorTest, APinchComparesWithHowFarApartItBegan) {
    for (auto [apart, ratio] : {std::pair{100.f, 1.5f}, {0.f, 1.f}}) {
        Finger first, second{1};
        first.down({100, 100}, 0);
        second.down({100 + apart, 100});
        second.moveTo({250, 100});
        second.up(0);
        first.up();
        run(1);
        EXPECT_EQ(fingers.ratio, ratio);
    }
}

}  // namespace
