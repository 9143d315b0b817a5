#pragma once
#include "engine/base/Geometry.h"

// Places characters' cards in rows of three, from the top of an area downwards.
struct CharaGrid {
    engine::Size cardSize;
    float spacing = 0;
    float topMargin = 0;
    engine::Size area;  // in which the rows are centred

    engine::Vec2 getCardCenter(int index) const;
    int getNearestCard(engine::Vec2 point, int cardCount) const;
};
