#pragma once
#include "Element/Room/GridPanel.h"
#include <optional>
#include <vector>

// A room's floor, with the furniture. A piece covers whole cells: the one at its bottom right corner is its position.
class GridView : public GridPanel {
public:
    using GridPanel::GridPanel;
    // Furniture can only stand in the part that the player has paid for.
    void setItemAddAreaRect(const engine::Rect& area) { _paidArea = area; }

    bool canAddItem(engine::Rect place) const;
    // Snaps the piece to the nearest cells. nullopt: it does not fit there.
    std::optional<GridInfo> addItem(engine::Node* item);
    bool addItem(engine::Node* item, int column, int row);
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
