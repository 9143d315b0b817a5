#include "Csb/Common/Party/CharaGrid.h"

using namespace engine;

Vec2 CharaGrid::getCardCenter(int index) const {
    constexpr int columns = 3;
    const float leftMargin = (area.width - columns * cardSize.width - (columns - 1) * spacing) / 2;
    const auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    return {leftMargin + cardSize.width / 2 + (cardSize.width + spacing) * column,
            area.height - topMargin - cardSize.height / 2 - (cardSize.height + spacing) * row};
}

int CharaGrid::getNearestCard(Vec2 point, int cardCount) const {
    int nearest = 0;
    for (int i = 1; i < cardCount; ++i)
        if (getCardCenter(i).distance(point) < getCardCenter(nearest).distance(point)) nearest = i;
    return nearest;
}
