#pragma once
#include "engine/ui/ScrollView.h"

// Tells a tap from a drag in any direction. Once the finger has moved far, it is no tap, even if it comes back.
class TapGuard {
public:
    // Call this for every phase of a widget's touch. Returns true at the end of a tap.
    bool isTap(const engine::Widget* touched, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) _hasWandered = false;
        if (touched->touchStart().distance(touched->touchLocation()) > farthestAt(touched)) _hasWandered = true;
        return phase == engine::TouchPhase::Ended && !_hasWandered;
    }

private:
    // How far a tap may move: in a list, until that would scroll.
    static float farthestAt(const engine::Node* touched) {
        if (!touched) return 20;
        const auto* list = dynamic_cast<const engine::ScrollView*>(touched);
        return list ? list->dragStart() : farthestAt(touched->parent());
    }

    bool _hasWandered = false;
};

// Makes a cell in a list, or a building on the board, respond to taps, while a drag on it still scrolls.
inline void onTapInList(engine::Widget* cell, std::function<void()> tapped) {
    cell->setSwallowingTouches(false);
    auto guard = std::make_shared<TapGuard>();
    cell->onTouch([guard, tapped = std::move(tapped)](engine::Widget* touched, engine::TouchPhase phase) {
        if (guard->isTap(touched, phase)) tapped();
    });
}
