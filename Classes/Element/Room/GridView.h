#pragma once
#include "Element/Room/GridPanel.h"
#include <optional>
#include <vector>

// The floor of a room, with the furniture on it. Each piece of furniture covers whole cells. The cell at its bottom
// right corner counts as the piece's position.
class GridView : public GridPanel {
public:
    using GridPanel::GridPanel;
    // Limits the part of the floor where pieces can stand.
    void setItemAddAreaRect(const engine::Rect& area) { _addArea = area; }

    bool canAddItem(engine::Rect place) const;  // returns whether a piece with this rectangle fits there
    // Returns the cell that is the piece's position now, or nullopt if the piece does not fit there.
    std::optional<GridInfo> addItem(engine::Node* item);  // puts the piece on the cells nearest to where it is
    // Returns false if the piece does not fit there. In older versions of the game, furniture could hang over the left
    // edge. Such a piece is moved onto the floor.
    bool addItem(engine::Node* item, int column, int row);  // puts the piece on this cell
    void removeItem(engine::Node* item);                    // removes the piece from the floor
    // Returns the furniture on the floor.
    const std::vector<engine::RefPtr<engine::Node>>& getItems() const { return _items; }

private:
    // Returns the cell that would be the position of a piece, if the player dropped it at `place`.
    const GridInfo* getAnchorGridInfo(const engine::Rect& place) const;
    // Returns the cells that a piece would cover, if the player dropped it at `place`.
    std::vector<const GridInfo*> getUseGridInfoList(const engine::Rect& place) const;
    // Returns whether the piece covers one of these cells.
    bool coversAny(const engine::Node* item, const std::vector<const GridInfo*>& cells) const;
    bool addItem(engine::Node* item, const GridInfo& cell);

    engine::Rect _addArea{0, 0, size().width, size().height};  // the part of the floor where pieces can stand
    std::vector<engine::RefPtr<engine::Node>> _items;
};
