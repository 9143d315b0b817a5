#pragma once
#include "Element/Room/GridPanel.h"
#include <optional>
#include <vector>

// The floor of a room, with the furniture on it. Each piece of furniture covers whole cells. The cell at its bottom
// right corner counts as the piece's position.
class GridView : public GridPanel {
public:
    using GridPanel::GridPanel;
    // Furniture can only stand in the part of the floor that the player has paid for.
    void setItemAddAreaRect(const engine::Rect& area) { _paidArea = area; }

    bool canAddItem(engine::Rect place) const;  // `place`: the rectangle of a piece
    // Moves the piece to the nearest cells. Returns nullopt if it does not fit there.
    std::optional<GridInfo> addItem(engine::Node* item);
    bool addItem(engine::Node* item, int column, int row);  // false: it does not fit there
    void removeItem(engine::Node* item);
    const std::vector<engine::RefPtr<engine::Node>>& getItems() const { return _items; }

private:
    const GridInfo* getAnchorGridInfo(const engine::Rect& place) const;
    std::vector<const GridInfo*> getUseGridInfoList(const engine::Rect& place) const;
    bool coversAny(const engine::Node* item, const std::vector<const GridInfo*>& cells) const;
    bool addItem(engine::Node* item, const GridInfo& cell);

    engine::Rect _paidArea{0, 0, size().width, size().height};
    std::vector<engine::RefPtr<engine::Node>> _items;
};
