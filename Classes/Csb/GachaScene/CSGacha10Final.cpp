#include "Csb/GachaScene/CSGacha10Final.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr Size cellSize{178, 202};

// -1, 0 and 1 for the cells of a row of three.
static float getCellsFromMiddle(int index, int count) {
    return static_cast<float>(index) - static_cast<float>(count - 1) / 2;
}

// As cells are higher than wide, the grid has fewer rows than columns.
static int getColumnCount(int itemCount) {
    int columns = std::min(itemCount, 3);
    while (itemCount > columns * (columns - 1)) ++columns;
    return columns;
}

static float getScaleThatFits(int columns, int rows, Size room) {
    constexpr float maxScale = 1.3f;
    const float scaleForWidth = room.width / (cellSize.width * static_cast<float>(columns));
    const float scaleForHeight = room.height / (cellSize.height * static_cast<float>(rows));
    return std::min({maxScale, scaleForWidth, scaleForHeight});
}

// Shows all drawn items in a grid, with cells as large as possible.
bool CSGacha10Final::init() {
    BaseCsb::init();
    const int count = static_cast<int>(_items.size());
    const int columns = getColumnCount(count);
    const int rows = (count + columns - 1) / columns;
    const float scale = getScaleThatFits(columns, rows, need(getCsb(), "Panel")->size());
    shrinkWindowTo(cellSize.height * scale * static_cast<float>(rows));

    for (int row = 0; row < rows; ++row) {
        // Spreads the items evenly: 7 items in 3 rows become 2, 2 and 3.
        const int first = count * row / rows;
        const int end = count * (row + 1) / rows;
        const float rowsAboveMiddle = -getCellsFromMiddle(row, rows);  // negated, as row 0 is at the top
        addItemRow(first, end, rowsAboveMiddle, scale);
    }
    return true;
}

void CSGacha10Final::addItemRow(int firstItem, int endItem, float rowsAboveMiddle, float scale) {
    for (int i = firstItem; i < endItem; ++i) {
        const float cellsToTheRight = getCellsFromMiddle(i - firstItem, endItem - firstItem);
        addItem(i, {cellsToTheRight, rowsAboveMiddle}, scale);
    }
}

// Makes the window only as high as the drawn items need. Both edges move towards the middle, so it stays centred.
void CSGacha10Final::shrinkWindowTo(float height) {
    const float reduction = need(getCsb(), "Panel")->size().height - height;
    const float distance = reduction / 2;
    for (const char* part : {"frame", "Panel"}) {
        Node* window = need(getCsb(), part);
        window->setSize({window->size().width, window->size().height - reduction});
        window->setY(window->position().y + distance);  // the position is that of the lower edge
    }
    Node* title = need(getCsb(), "title");
    title->setY(title->position().y - distance);  // follows the window's upper edge, which has moved down
}

static void popUp(Node* node, float scale, float secondsToWait) {
    constexpr float growSeconds = 0.12f, shrinkSeconds = 0.1f, tooLarge = 1.2f;
    node->setScale(0);
    auto* growTooLarge = scaleTo(growSeconds, scale * tooLarge);
    auto* shrinkToSize = scaleTo(shrinkSeconds, scale);
    node->run(sequence({delay(secondsToWait), growTooLarge, shrinkToSize}));
}

// `cellsFromMiddle` counts cells to the right and up.
void CSGacha10Final::addItem(int index, Vec2 cellsFromMiddle, float scale) {
    constexpr float secondsBetweenItems = 0.07f;
    Node* panel = need(getCsb(), "Panel");
    auto* item = make<CSMakeOverItem>();
    item->setDTO(_items[index]);
    item->setNewVisible(_items[index].isNewItem);
    item->onSelect = [this](const MakeOverItemDTO& thing) { onSelect(thing); };
    item->setPosition({panel->size().width / 2 + cellsFromMiddle.x * cellSize.width * scale,
                       panel->size().height / 2 + cellsFromMiddle.y * cellSize.height * scale});
    popUp(item, scale, secondsBetweenItems * static_cast<float>(index));
    panel->addChild(item);
}

void CSGacha10Final::show(Ended shown) {
    playAnimation("in", [this, shown = std::move(shown)] {
        loopAnimation("wait");
        shown();
    });
}
