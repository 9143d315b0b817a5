#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A long list. Only the rows on the screen have a node, which is called the row's cell. When a row scrolls out of the
// screen, its cell can be reused for another row.
class TableView : public ScrollView {
public:
    // The code that creates the table sets these functions. The table calls them when it needs to show a row.
    std::function<int()> cellCount;           // returns how many rows the list has
    std::function<Size(int index)> cellSize;  // returns the size of a row
    std::function<Node*(int index)> cellAt;   // returns a row's cell: a new one, or reusableCell() with other contents
    std::function<void(Node* cell, int index)> onTapped;  // called when the player has tapped a row

    void reload();                // builds the whole table again; call this when the rows have changed
    void refreshRow(int index);   // calls cellAt() again for one row, if that is on the screen
    Node* cell(int index) const;  // returns a row's cell; null if the row is not on the screen
    Node* reusableCell();         // returns a cell that no row uses any more, with all its children; or null
    void jumpToCell(int index);   // scrolls to that row, without an animation

    void setSize(Size size) override;

protected:
    void onContentMoved() override;
    void tapItemAt(Vec2 world) override;

private:
    struct Row {
        float start;  // the distance from the start of the list
        Size size;
        RefPtr<Node> cell;
    };
    Row* row(int index);            // returns the row at that index, or null
    int rowAt(float offset) const;  // returns the index of the row at that distance from the start
    void updateVisibleRows();       // called when the table has scrolled: shows new rows, and recycles old cells
    void addCellForRow(int index);  // gets the row's cell from cellAt(), and adds it to the table
    void recycleCell(Row& row);     // removes the row's cell, and keeps it for reusableCell()

    std::vector<Row> _rows;
    int _firstVisible = 0;  // the index of the first row on the screen
    int _endOfVisible = 0;  // the index of the first row after those on the screen
    std::vector<RefPtr<Node>> _unusedCells;
};

}  // namespace engine
