#pragma once
#include "Element/Ad/SharedAdLayout.h"

// The page of ads for a list, as wide as the screen. The game currently does not use it.
class AdstirRectangleLayout : public SharedAdLayout<AdstirRectangleLayout> {
public:
    AdstirRectangleLayout() : SharedAdLayout("rectangle.html", {640, 500}) {}
};
