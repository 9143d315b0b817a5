#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A long list. Only the rows on the screen have a node, called the cell, which other rows reuse later.
class TableView : public ScrollView {
public:
    // ---- To be set by the owner ----
    std::function<int()> cellCount;  // including the rows off the screen
    std::function<Size(int index)> cellSize;
    std::function<Node*(int index)> cellAt;  // returns a new cell, or reusableCell() with other contents
    std::function<void(Node* cell, int index)> onTapped;

    void reload();                // needed at first, and when the rows have changed
    void refreshRow(int index);   // calls cellAt() again, if the row is on the screen
    Node* cell(int index) const;  // null if the row is not on the screen
    Node* reusableCell();         // a cell that no row uses any more, with its old contents; or null
    void jumpToCell(int index);   // without an animation

    void setSize(Size size) override;

protected:
    void onContentMoved() override;
    void tapItemAt(Vec2 world) override;

private:
    struct Row {
        float start;  // from the start of the list
        Size size;
        RefPtr<Node> cell;
    };
    Row* row(int index);
    int rowAt(float offset) const;
    void updateVisibleRows();
    void addCellForRow(int index);
    void recycleCell(Row& row);

    std::vector<Row> _rows;
    int _firstVisible = 0;
    int _endOfVisible = 0;  // the row after the last visible one
    std::vector<RefPtr<Node>> _unusedCells;
};

}  // namespace engine
