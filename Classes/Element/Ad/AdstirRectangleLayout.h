#pragma once
#include "Element/Ad/SharedAdLayout.h"

// Ads for lists, as wide as the screen. Currently unused.
class AdstirRectangleLayout : public SharedAdLayout<AdstirRectangleLayout> {
public:
    AdstirRectangleLayout() : SharedAdLayout("rectangle.html", {640, 500}) {}
};
