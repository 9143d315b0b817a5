#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A long list that has nodes only for the rows on the screen, its cells. When a row scrolls out of the screen, its cell
// can be reused for another row.
class TableView : public ScrollView {
public:
    // The table's owner sets these functions. The first three describe the rows.
    std::function<int()> cellCount;
    std::function<Size(int index)> cellSize;
    std::function<Node*(int index)> cellAt;  // returns a row's cell: a new one, or reusableCell() with other contents
    std::function<void(Node* cell, int index)> onTapped;

    void reload();                // calls the functions above for all rows again
    void refresh(int index);      // calls cellAt() again for this row, if it is on the screen
    Node* cell(int index) const;  // null if the row is not on the screen
    Node* reusableCell();         // a cell that has left the screen, with all its children; null if there is none
    void jumpToCell(int index);   // scrolls to that row at once

    void setSize(Size size) override;

protected:
    void onContentMoved() override;
    void tapItemAt(Vec2 world) override;

private:
    struct Row {
        float start;
        Size size;
        RefPtr<Node> cell;
    };
    Row* row(int index);            // null if there is no such row
    int rowAt(float offset) const;  // the index of the row at that distance from the start of the list
    void updateVisibleRows();
    void showRow(int index);
    void recycleCell(Row& row);  // keeps the row's cell for reusableCell()

    std::vector<Row> _rows;
    int _first = 0, _end = 0;  // the first row on the screen, and the first one after those on the screen
    std::vector<RefPtr<Node>> _unusedCells;
};

}  // namespace engine
