#include "Csb/GachaScene/CSGacha10Final.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr Size cellSize{178, 202};

// How many cells lie between the middle of a row of `count` cells and the middle of one of them.
static float fromMiddle(int index, int count) { return static_cast<float>(index) - static_cast<float>(count - 1) / 2; }

bool CSGacha10Final::init() {
    constexpr float maxScale = 1.3f;
    BaseCsb::init();
    const int count = static_cast<int>(_items.size());
    // Takes at least one column more than rows, since cells are higher than wide.
    int columns = std::min(count, 3);
    while (count > columns * (columns - 1)) ++columns;
    const int rows = (count + columns - 1) / columns;

    const Size room = need(getCsb(), "Panel")->size();
    const float scaleForWidth = room.width / (cellSize.width * static_cast<float>(columns));
    const float scaleForHeight = room.height / (cellSize.height * static_cast<float>(rows));
    const float scale = std::min({maxScale, scaleForWidth, scaleForHeight});
    setWindowHeight(cellSize.height * scale * static_cast<float>(rows));

    for (int row = 0; row < rows; ++row) {
        // Spreads the items evenly over the rows.
        const int first = count * row / rows;
        const int end = count * (row + 1) / rows;
        for (int i = first; i < end; ++i)
            addItem(i, {fromMiddle(i - first, end - first), -fromMiddle(row, rows)}, scale);
    }
    return true;
}

// Keeps the window in the middle of the screen.
void CSGacha10Final::setWindowHeight(float height) {
    const float reduction = need(getCsb(), "Panel")->size().height - height;
    for (const char* part : {"frame", "Panel"}) {
        Node* window = need(getCsb(), part);
        window->setSize({window->size().width, window->size().height - reduction});
        window->setY(window->position().y + reduction / 2);
    }
    Node* title = need(getCsb(), "title");
    title->setY(title->position().y - reduction / 2);
}

// The items appear one after the other. `cellFromMiddle` is the item's position in the grid, counted in cells from the
// middle of the panel.
void CSGacha10Final::addItem(int index, Vec2 cellFromMiddle, float scale) {
    constexpr float interval = 0.07f;
    Node* panel = need(getCsb(), "Panel");
    auto* item = make<CSMakeOverItem>();
    item->setDTO(_items[index]);
    item->setNewVisible(_items[index].isNewItem);
    item->onSelect = [this](const MakeOverItemDTO& thing) { onSelect(thing); };
    item->setPosition({panel->size().width / 2 + cellFromMiddle.x * cellSize.width * scale,
                       panel->size().height / 2 + cellFromMiddle.y * cellSize.height * scale});
    item->setScale(0);
    item->run(
        sequence({delay(interval * static_cast<float>(index)), scaleTo(0.12f, scale * 1.2f), scaleTo(0.1f, scale)}));
    panel->addChild(item);
}

void CSGacha10Final::show(Ended shown) {
    playAnimation("in", false, [this, shown = std::move(shown)] {
        playAnimation("wait", true);
        shown();
    });
}
