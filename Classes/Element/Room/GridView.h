#pragma once
#include "Element/Room/GridPanel.h"
#include <optional>
#include <vector>

// The floor of a room, with the furniture on it. Each piece covers whole cells. The cell at its bottom right corner is
// the piece's position.
class GridView : public GridPanel {
public:
    using GridPanel::GridPanel;
    void setItemAddAreaRect(const engine::Rect& area) { _addArea = area; }  // where pieces may stand

    bool canAddItem(engine::Rect place) const;  // whether there is room for a piece with this rectangle
    // Puts the piece on the nearest cells, and returns the cell that is its position. Returns nullopt when there is no
    // room for the piece.
    std::optional<GridInfo> addItem(engine::Node* item);  // puts the piece on the nearest cells
    // Puts the piece on a certain cell. Returns false when there is no room for it. Older versions let pieces hang over
    // the left edge: such a piece moves inside.
    bool addItem(engine::Node* item, int column, int row);  // puts the piece on this cell
    void removeItem(engine::Node* item);                    // removes the piece from the floor
    const std::vector<engine::RefPtr<engine::Node>>& getItems() const { return _items; }

private:
    const GridInfo* getAnchorGridInfo(const engine::Rect& place) const;  // the position that a piece there would have
    std::vector<const GridInfo*> getUseGridInfoList(const engine::Rect& place) const;  // the cells that a piece covers
    // Whether the piece covers one of these cells.
    bool coversAny(const engine::Node* item, const std::vector<const GridInfo*>& cells) const;
    bool addItem(engine::Node* item, const GridInfo& cell);

    engine::Rect _addArea{0, 0, size().width, size().height};
    std::vector<engine::RefPtr<engine::Node>> _items;
};
