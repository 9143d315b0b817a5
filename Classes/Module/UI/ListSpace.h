#pragma once
#include "engine/ui/ListView.h"

// For a list whose end is covered by a banner or a button.
inline void appendSpace(engine::ListView* list, float height) {
    auto* space = engine::make<engine::Node>();
    space->setSize({list->size().width, height});
    list->append(space);
}
