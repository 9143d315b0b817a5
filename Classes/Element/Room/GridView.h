#pragma once
#include "Element/Room/GridPanel.h"
#include <optional>
#include <vector>

// The floor of a room, with the furniture on it. Each piece of furniture covers whole cells. The cell at its bottom
// right corner counts as the piece's position.
class GridView : public GridPanel {
public:
    using GridPanel::GridPanel;
    // Limits where furniture can stand: to the part of the room that the player has paid for.
    void setItemAddAreaRect(const engine::Rect& area) { _paidArea = area; }

    bool canAddItem(engine::Rect place) const;  // returns whether a piece with this rectangle fits there
    // Moves the piece to the nearest cells. Returns the cell at its bottom right corner, or nullopt if the piece does
    // not fit there.
    std::optional<GridInfo> addItem(engine::Node* item);
    // In older versions of the game, furniture could hang over the left edge of the floor. A piece that was saved there
    // is moved onto the floor.
    bool addItem(engine::Node* item, int column, int row);  // puts the piece on this cell; false: it does not fit there
    void removeItem(engine::Node* item);                    // removes the piece from the floor
    // Returns the furniture on the floor.
    const std::vector<engine::RefPtr<engine::Node>>& getItems() const { return _items; }

private:
    // `place` is the rectangle of a piece that the player drops.
    const GridInfo* getAnchorGridInfo(const engine::Rect& place) const;  // returns the cell to which the piece snaps
    std::vector<const GridInfo*> getUseGridInfoList(const engine::Rect& place) const;  // returns the covered cells
    // Returns whether the piece covers one of these cells.
    bool coversAny(const engine::Node* item, const std::vector<const GridInfo*>& cells) const;
    bool addItem(engine::Node* item, const GridInfo& cell);  // returns false if the piece does not fit there

    engine::Rect _paidArea{0, 0, size().width, size().height};  // the part of the floor that the player has paid for
    std::vector<engine::RefPtr<engine::Node>> _items;
};
