#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

namespace engine {
class Particles;
}

// The tutorial's hand, which repeats a tap, a drag or a stroke. Its fingertip is at the node's position, and it points
// from the lower right.
class CSTutorialHand : public BaseCsb {
public:
    CSTutorialHand() : BaseCsb("tutorial_hand.csb") {}
    bool init() override;

    void turnOver();        // points from the lower left
    void turnUpsideDown();  // points from the upper right

    void playTapAnimation();
    // Waits `wait` seconds, then drags by `way` from its current position in `duration` seconds.
    void playDragAnimation(float duration, float wait, engine::Vec2 way);
    void playStrokeAnimation(float duration, engine::Vec2 way);  // there and back

    // Adds the icon that tells the player to hold the finger down first.
    void showHoldIcon();
    void removeHoldIconIfNeeded();

private:
    void startDragAnimation();
    void stopDragAnimation();

    engine::Particles* _sparks = nullptr;
    SimpleCsb* _holdIcon = nullptr;
};
