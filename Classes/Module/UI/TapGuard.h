#pragma once
#include "engine/ui/Widget.h"

// Tells a tap from a drag, in whatever direction. A finger that has once gone far taps no more, even if it comes back.
class TapGuard {
public:
    // To be told every phase of a widget's touch; true for the end of a tap.
    bool isTap(const engine::Widget* touched, engine::TouchPhase phase) {
        constexpr float farthest = 20;
        if (phase == engine::TouchPhase::Began) _hasWandered = false;
        if (touched->touchStart().distance(touched->touchLocation()) > farthest) _hasWandered = true;
        return phase == engine::TouchPhase::Ended && !_hasWandered;
    }

private:
    bool _hasWandered = false;
};

// Makes something in a list answer taps, while the list behind it still scrolls.
inline void onTapInList(engine::Widget* cell, std::function<void()> tapped) {
    cell->setSwallowingTouches(false);
    auto guard = std::make_shared<TapGuard>();
    cell->onTouch([guard, tapped = std::move(tapped)](engine::Widget* touched, engine::TouchPhase phase) {
        if (guard->isTap(touched, phase)) tapped();
    });
}
