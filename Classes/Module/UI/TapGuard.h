#pragma once
#include "engine/ui/ScrollView.h"

// Tells taps from drags. A finger that has moved too far drags, even if it comes back.
class TapGuard {
public:
    // Call this for every phase of a touch.
    bool isTap(const engine::Widget* touched, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) _isDrag = false;
        const float distance = touched->touchStart().distance(touched->touchLocation());
        if (distance > getMaxTapDistance(touched)) _isDrag = true;
        return phase == engine::TouchPhase::Ended && !_isDrag;
    }

private:
    static float getMaxTapDistance(const engine::Node* touched) {
        for (const engine::Node* node = touched; node; node = node->parent())
            if (const auto* list = dynamic_cast<const engine::ScrollView*>(node)) return list->minDragDistance();
        return 20;
    }

    bool _isDrag = false;
};

// A drag that begins on the cell still scrolls the list or the board behind.
inline void onTapInList(engine::Widget* cell, std::function<void()> tapped) {
    cell->setSwallowingTouches(false);
    auto guard = std::make_shared<TapGuard>();
    cell->setTouchFunction([guard, tapped = std::move(tapped)](engine::Widget* touched, engine::TouchPhase phase) {
        if (guard->isTap(touched, phase)) tapped();
    });
}
