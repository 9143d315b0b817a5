#pragma once
#include "engine/ui/ListView.h"

// Appends blank space to a list whose end is covered by a banner or a button. Else the last rows could never be seen.
inline void appendSpace(engine::ListView* list, float height) {
    auto* space = engine::make<engine::Node>();
    space->setSize({list->size().width, height});
    list->append(space);
}
