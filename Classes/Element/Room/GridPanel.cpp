#include "Element/Room/GridPanel.h"

using namespace engine;

GridPanel::GridPanel(Size area, bool fillsArea)
    : _columns(static_cast<int>(area.width / roomCell.width)), _rows(static_cast<int>(area.height / roomCell.height)) {
    setSize(area);
    float left = 0;
    if (fillsArea) {
        _columns += _rows;
        left = -roomSkew * static_cast<float>(_rows);
    }
    for (int row = 0; row < _rows; ++row)
        for (int column = 0; column < _columns; ++column) {
            Vec2 corner{left + roomSkew * static_cast<float>(row) + roomCell.width * static_cast<float>(column),
                        roomCell.height * static_cast<float>(row)};
            _cells[{column, row}] = {column, row, {corner.x, corner.y, roomCell.width, roomCell.height}};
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

void GridPanel::drawGrid(const GridDrawParam& look) {
    if (!_grid) {
        _grid = make<Drawing>();
        addChild(_grid);
    }
    _grid->clear();
    for (auto& [place, cell] : _cells) {
        const Rect& r = cell.rect;
        _grid->polygon({{r.x, r.y}, {r.right(), r.y}, {r.right() + roomSkew, r.top()}, {r.x + roomSkew, r.top()}},
                       look.fill, look.width, look.border);
    }
}

void GridPanel::showGrid(const GridDrawParam& look) {
    stopAllActions();
    drawGrid(look);
}

void GridPanel::hideGrid() {
    stopAllActions();
    if (_grid) std::exchange(_grid, nullptr)->removeFromParent();
}

static Color mix(Color from, Color to, float part) {
    auto between = [part](float a, float b) { return std::lerp(a, b, part) / 255; };
    return Color::fromFloats(between(from.r, to.r), between(from.g, to.g), between(from.b, to.b),
                             between(from.a, to.a));
}

IntervalAction* GridPanel::fade(const GridAnimationInfo& animation) {
    return tween(static_cast<float>(animation.frames) / 60,
                 [this, from = animation.from, to = animation.to](float part) {
                     drawGrid({mix(from.fill, to.fill, part), mix(from.border, to.border, part),
                               std::lerp(from.width, to.width, part)});
                 });
}

void GridPanel::playAnimation(const GridAnimationInfo& animation, std::function<void()> ended) {
    showGrid(animation.from);
    run(sequence({fade(animation), call([ended = std::move(ended)] {
                      if (ended) ended();
                  })}));
}

void GridPanel::playBlinkAnimation(const GridAnimationInfo& animation) {
    showGrid(animation.from);
    run(repeatForever(sequence({fade(animation), fade({animation.frames, animation.to, animation.from})})));
}

static constexpr int fadingFrames = 15;
static constexpr GridPanel::GridDrawParam unseen{.border = {255, 255, 255, 0}}, faint{.border = {255, 255, 255, 77}};

void GridPanel::showWidthDefaultAnimation(std::function<void()> shown) {
    playAnimation({fadingFrames, unseen, faint}, std::move(shown));
}

void GridPanel::hideWidthDefaultAnimation(std::function<void()> hidden) {
    playAnimation({fadingFrames, faint, unseen}, [this, hidden = std::move(hidden)] {
        hideGrid();
        if (hidden) hidden();
    });
}
