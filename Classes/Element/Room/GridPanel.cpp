#include "Element/Room/GridPanel.h"

using namespace engine;

// Divides a floor into the cells on which furniture stands. Each row begins a little further to the right (`rowShift`)
// than the row below, so the upper left corner stays empty:
//
//     |  /__/__/__/
//     | /__/__/__/
//     |/__/__/__/
//
// With `fillsArea`, all rows begin further left, and are longer, so that there are cells in this corner, too.
GridPanel::GridPanel(Size area, bool fillsArea)
    : _columns(static_cast<int>(area.width / cellSize.width)), _rows(static_cast<int>(area.height / cellSize.height)) {
    setSize(area);
    float startOfLowestRow = 0;
    if (fillsArea) {
        startOfLowestRow = -getSlant(area);  // `rowShift` times the number of rows
        // All rows have moved to the left by this distance, and need more cells to reach the right edge again. As many
        // cells as the floor has rows are enough, since a cell is wider than `rowShift`.
        static_assert(rowShift < cellSize.width);
        _columns += _rows;
    }
    for (int row = 0; row < _rows; ++row) {
        const float startOfRow = startOfLowestRow + rowShift * static_cast<float>(row);
        const float y = cellSize.height * static_cast<float>(row);
        for (int column = 0; column < _columns; ++column) {
            const float x = startOfRow + cellSize.width * static_cast<float>(column);
            _cells[{column, row}] = {column, row, {x, y, cellSize.width, cellSize.height}};
        }
    }
}

const GridPanel::GridInfo* GridPanel::getGridInfo(Vec2 point) const {
    for (auto& [place, cell] : _cells)
        if (cell.rect.contains(point)) return &cell;
    return nullptr;
}

const GridPanel::GridInfo* GridPanel::getGridInfo(int column, int row) const {
    auto found = _cells.find({column, row});
    return found == _cells.end() ? nullptr : &found->second;
}

// ---- The drawn cells ----

// While the player moves furniture, the cells of the floor under it are visible.
void GridPanel::drawGrid(const GridDrawParam& look) {
    if (!_grid) {
        _grid = make<Drawing>();
        addChild(_grid);
    }
    _grid->clear();
    for (auto& [place, cell] : _cells) {
        const Rect& rect = cell.rect;
        // The cells slant, so that their upper corners meet the next row, which begins further right.
        const Vec2 lowerLeft{rect.x, rect.y}, lowerRight{rect.right(), rect.y};
        const Vec2 upperLeft{rect.x + rowShift, rect.top()}, upperRight{rect.right() + rowShift, rect.top()};
        _grid->addPolygon({lowerLeft, lowerRight, upperRight, upperLeft}, look.fill, look.width, look.border);
    }
}

void GridPanel::showGrid(const GridDrawParam& look) {
    stopAllActions();
    drawGrid(look);
}

void GridPanel::hideGrid() {
    stopAllActions();
    if (!_grid) return;
    _grid->removeFromParent();
    _grid = nullptr;
}

static Color mix(Color from, Color to, float progress) {
    auto mixChannel = [progress](float a, float b) { return std::lerp(a, b, progress) / 255; };
    return Color::fromFloats(mixChannel(from.r, to.r), mixChannel(from.g, to.g), mixChannel(from.b, to.b),
                             mixChannel(from.a, to.a));
}

IntervalAction* GridPanel::createFade(const GridAnimationInfo& animation) {
    constexpr float framesPerSecond = 60;
    const float seconds = static_cast<float>(animation.frames) / framesPerSecond;
    return tween(seconds, [this, from = animation.from, to = animation.to](float progress) {
        drawGrid({mix(from.fill, to.fill, progress), mix(from.border, to.border, progress),
                  std::lerp(from.width, to.width, progress)});
    });
}

void GridPanel::playAnimation(const GridAnimationInfo& animation, std::function<void()> ended) {
    showGrid(animation.from);
    run(sequence({createFade(animation), call([ended = std::move(ended)] { notify(ended); })}));
}

void GridPanel::playBlinkAnimation(const GridAnimationInfo& animation) {
    const GridAnimationInfo back{animation.frames, animation.to, animation.from};
    showGrid(animation.from);
    run(repeatForever(sequence({createFade(animation), createFade(back)})));
}

static constexpr int fadingFrames = 15;
static constexpr GridPanel::GridDrawParam invisible{.border = {255, 255, 255, 0}};
static constexpr GridPanel::GridDrawParam faint{.border = {255, 255, 255, 77}};

void GridPanel::showWidthDefaultAnimation(std::function<void()> shown) {
    playAnimation({fadingFrames, invisible, faint}, std::move(shown));
}

void GridPanel::hideWidthDefaultAnimation(std::function<void()> hidden) {
    playAnimation({fadingFrames, faint, invisible}, [this, hidden = std::move(hidden)] {
        hideGrid();
        if (hidden) hidden();
    });
}
