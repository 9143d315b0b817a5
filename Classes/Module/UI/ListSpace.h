#pragma once
#include "engine/ui/ListView.h"

// Ends a list with blank space, so that its last rows can scroll out from under what floats over it.
inline void appendSpace(engine::ListView* list, float height) {
    auto* space = engine::make<engine::Node>();
    space->setSize({list->size().width, height});
    list->append(space);
}
