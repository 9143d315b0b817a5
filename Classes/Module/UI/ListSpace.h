#pragma once
#include "engine/ui/ListView.h"

// Appends blank space to a list, so that its last rows can be scrolled above a banner or button that covers its end.
inline void appendSpace(engine::ListView* list, float height) {
    auto* space = engine::make<engine::Node>();
    space->setSize({list->size().width, height});
    list->append(space);
}
