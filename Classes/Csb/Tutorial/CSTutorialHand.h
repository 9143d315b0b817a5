#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

namespace engine {
class Particles;
}

// A hand that shows the player what to do: it taps, drags or strokes, again and again. Its finger is at its position,
// and it comes from the lower right.
class CSTutorialHand : public BaseCsb {
public:
    CSTutorialHand() : BaseCsb("tutorial_hand.csb") {}
    bool init() override;

    void turnOver();        // comes from the lower left
    void turnUpsideDown();  // comes from the upper right

    void playTapAnimation();
    // From where it is now, in so many seconds; before that it waits.
    void playDragAnimation(float duration, float wait, engine::Vec2 way);
    void playStrokeAnimation(float duration, engine::Vec2 way);  // there and back

    // Tells that the finger has to stay down first.
    void showHoldIcon();
    void removeHoldIconIfNeeded();

private:
    void startDragAnimation();
    void stopDragAnimation();

    engine::Particles* _sparks = nullptr;
    SimpleCsb* _holdIcon = nullptr;
};
