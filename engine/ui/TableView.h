#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A long list that only keeps the cells on the screen. Cells that leave are handed out again by reusableCell(), with
// their children and tag; each row has a size of its own.
class TableView : public ScrollView {
public:
    std::function<int()> cellCount;
    std::function<Size(int index)> cellSize;
    std::function<Node*(int index)> cellAt;  // builds or refills the cell of a row
    std::function<void(Node* cell, int index)> onTapped;

    void reload();
    void refresh(int index);      // asks for that cell again
    Node* cell(int index) const;  // null when it is not on the screen
    Node* reusableCell();         // null when there is none: make a new one
    void jumpToCell(int index);

    void update(float seconds) override;

private:
    struct Row {
        float start = 0;
        Size size;
        RefPtr<Node> cell;
    };
    std::vector<Row> _rows;
    std::vector<RefPtr<Node>> _unused;
};

}  // namespace engine
