#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A long list that keeps only the visible cells. Cells that scroll out are offered again by reusableCell(), with their
// children and tag. Each row has its own size.
class TableView : public ScrollView {
public:
    std::function<int()> cellCount;
    std::function<Size(int index)> cellSize;
    std::function<Node*(int index)> cellAt;  // builds or refills the cell of a row
    std::function<void(Node* cell, int index)> onTapped;

    void reload();                // call after the rows have changed
    void refresh(int index);      // asks for that cell again, when it is on the screen
    Node* cell(int index) const;  // null when it is not on the screen
    Node* reusableCell();         // null when there is none: make a new one
    void jumpToCell(int index);

    void setSize(Size size) override;

protected:
    void onContentMoved() override;
    void handleTap(Vec2 world) override;

private:
    struct Row {
        float start;
        Size size;
        RefPtr<Node> cell;
    };
    Row* row(int index);  // null outside the list
    int rowAt(float offset) const;
    void showRows();
    void showRow(int index);
    void recycleCell(Row& row);

    std::vector<Row> _rows;
    int _first = 0, _end = 0;  // the rows on the screen: from _first up to, but without, _end
    std::vector<RefPtr<Node>> _unusedCells;
};

}  // namespace engine
