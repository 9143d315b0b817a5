#pragma once
#include "Element/Ad/SharedAdLayout.h"

// The page of ads for a list, as wide as the screen.
class AdstirRectangleLayout : public SharedAdLayout<AdstirRectangleLayout> {
public:
    AdstirRectangleLayout() : SharedAdLayout("rectangle.html", {640, 500}) {}
};
