#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

namespace engine {
class Particles;
}

// The tutorial's hand, which shows the player a gesture again and again: a tap, a drag or a stroke. The tip of its
// finger is at the node's position, and the hand itself below it to the right.
class CSTutorialHand : public BaseCsb {
public:
    CSTutorialHand() : BaseCsb("tutorial_hand.csb") {}
    bool init() override;

    void turnOver();        // moves the hand to the left of the fingertip
    void turnUpsideDown();  // moves the hand above the fingertip

    void playTapAnimation();
    // Waits `wait` seconds, then drags from its current position by `distance` in `duration` seconds.
    void playDragAnimation(float duration, float wait, engine::Vec2 distance);
    void playStrokeAnimation(float duration, engine::Vec2 distance);  // moves there and back

    // The icon tells the player to hold the finger down before moving it.
    void showHoldIcon();
    void removeHoldIconIfNeeded();

private:
    void startDragAnimation();
    void stopDragAnimation();

    engine::Particles* _sparks = nullptr;
    SimpleCsb* _holdIcon = nullptr;
};
