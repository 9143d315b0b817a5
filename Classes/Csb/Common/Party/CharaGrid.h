#pragma once
#include "engine/base/Geometry.h"

// The positions of the travellers' cards: rows of three, from the top of an area downwards.
struct CharaGrid {
    engine::Size panel;  // of one card
    float spacing = 0;   // between cards
    float top = 0;       // the margin above the first row
    engine::Size area;

    engine::Vec2 getCenter(int index) const;                   // of a card
    int getNearestIndex(engine::Vec2 point, int count) const;  // of the first `count` cards
};
