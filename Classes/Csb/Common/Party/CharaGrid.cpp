#include "Csb/Common/Party/CharaGrid.h"

using namespace engine;

Vec2 CharaGrid::centre(int index) const {
    constexpr int columns = 3;
    float left = (area.width - columns * panel.width - (columns - 1) * spacing) / 2;
    auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    return {left + panel.width / 2 + (panel.width + spacing) * column,
            area.height - top - panel.height / 2 - (panel.height + spacing) * row};
}

int CharaGrid::nearest(Vec2 place, int count) const {
    int found = 0;
    for (int i = 1; i < count; ++i)
        if (centre(i).distance(place) < centre(found).distance(place)) found = i;
    return found;
}
