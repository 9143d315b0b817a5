#pragma once
#include "engine/base/Geometry.h"

// Where the travellers' cards stand: in rows of three from the top of an area.
struct CharaGrid {
    engine::Size panel;
    float spacing = 0, top = 0;
    engine::Size area;

    engine::Vec2 centre(int index) const;
    int nearest(engine::Vec2 place, int count) const;  // the nearest of the first `count` places
};
