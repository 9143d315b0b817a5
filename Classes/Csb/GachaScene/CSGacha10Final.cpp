#include "Csb/GachaScene/CSGacha10Final.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr Size cellSize{178, 202};

// The offset of cell `part` from the middle of `count` cells, in cell widths.
static float center(int part, int count) { return static_cast<float>(part) - static_cast<float>(count - 1) / 2; }

bool CSGacha10Final::init() {
    BaseCsb::init();
    int count = static_cast<int>(_items.size());
    int columns = std::min(count, 3);
    while (count > columns * (columns - 1)) ++columns;  // cells are taller than wide
    const int rows = (count + columns - 1) / columns;
    Size room = need(getCsb(), "Panel")->size();
    float scale = std::min({1.3f, room.width / (cellSize.width * static_cast<float>(columns)),
                            room.height / (cellSize.height * static_cast<float>(rows))});
    fitWindow(cellSize.height * scale * static_cast<float>(rows));
    for (int row = 0; row < rows; ++row) {
        int first = count * row / rows, end = count * (row + 1) / rows;  // spreads the items evenly over the rows
        for (int i = first; i < end; ++i) addItem(i, {center(i - first, end - first), -center(row, rows)}, scale);
    }
    return true;
}

// The window becomes as high as its rows, and stays in the middle.
void CSGacha10Final::fitWindow(float rowsHeight) {
    float less = need(getCsb(), "Panel")->size().height - rowsHeight;
    for (const char* part : {"frame", "Panel"}) {
        Node* window = need(getCsb(), part);
        window->setSize({window->size().width, window->size().height - less});
        window->setY(window->position().y + less / 2);
    }
    Node* title = need(getCsb(), "title");
    title->setY(title->position().y - less / 2);
}

// `cell` counts from the middle of the panel. The items pop up one after the other.
void CSGacha10Final::addItem(int index, Vec2 cell, float scale) {
    constexpr float interval = 0.07f;
    Node* panel = need(getCsb(), "Panel");
    auto* item = make<CSMakeOverItem>();
    item->setDTO(_items[index]);
    item->setNewVisible(_items[index].isNewItem);
    item->onSelect = [this](const MakeOverItemDTO& thing) { onSelect(thing); };
    item->setPosition({panel->size().width / 2 + cell.x * cellSize.width * scale,
                       panel->size().height / 2 + cell.y * cellSize.height * scale});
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
