#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

namespace engine {
class Particles;
}

// Shows the player a gesture again and again: a tap, a drag or a stroke. The node's position is the tip of the finger;
// the rest of the hand is below it, to the right.
class CSTutorialHand : public BaseCsb {
public:
    CSTutorialHand() : BaseCsb("tutorial_hand.csb") {}
    bool init() override;

    void turnOver();  // the hand then points to the right
    void turnUpsideDown();

    void playTapAnimation();
    // Puts the finger down, waits, drags by `distance` in `seconds`, and begins anew.
    void playDragAnimation(float seconds, float secondsToWait, engine::Vec2 distance);
    // There and back, each in `seconds`.
    void playStrokeAnimation(float seconds, engine::Vec2 distance);

    void showHoldIcon();
    void removeHoldIconIfNeeded();

private:
    void onTapRepeated();
    void startDragAnimation();
    void stopDragAnimation();

    engine::Particles* _sparks = nullptr;
    SimpleCsb* _holdIcon = nullptr;
};
