#pragma once
#include "engine/ui/Panel.h"

// Lays out items of any size: they fill rows from the left, and rows go down from the top. It grows with its items; its
// owner gives it a size first, and scrolls it.
class TableViewWick : public engine::Panel {
public:
    bool init() override;
    void setSize(engine::Size size) override;  // with the margins

    float rowMargin = 0, columnMargin = 0;  // between items
    void setMargin(float top, float bottom, float left, float right);
    // So many columns in the middle of that width, ten points apart; the view is as high as its rows.
    void setColumns(int count, float itemWidth, float width);

    void pushBackCustomItem(engine::Widget* item);  // in the next free place
    void addItem(engine::Widget* item);             // has no place before the next pack()
    // An item of that size around `content`, whose origin is its middle.
    void pushBackCell(engine::Node* content, engine::Size size);
    // What such items hold, of that kind.
    template <class Content> std::vector<Content*> cells() const {
        std::vector<Content*> cells;
        for (auto& item : _items)
            for (auto& child : item->children())
                if (auto* cell = dynamic_cast<Content*>(child.get())) cells.push_back(cell);
        return cells;
    }
    void removeItem(engine::Widget* item);  // the others stay where they are until then
    void removeItem(int index) { removeItem(getItem(index)); }
    void removeAllItems();

    engine::Widget* getItem(int index) const;                // null outside the list
    int getIndex(const engine::Widget* item) const;          // -1: none
    int getIntersectsIndex(const engine::Rect& area) const;  // of the item that `area` covers best; -1: none

    // Closes the gaps, and gives up the rows that this empties.
    void pack();
    void packWithAnimation();
    std::function<void()> onPackAnimationStart, onPackAnimationEnd;
    // All items slide to their new places; `moved` comes after that. False while another one is on its way.
    bool moveItem(int from, int to, std::function<void()> moved = {});

private:
    engine::Vec2 nextPlace(engine::Vec2 last, float lastWidth, float bottom, float width) const;
    std::vector<engine::Vec2> places();
    void setInnerHeight(float height);
    void slide(const std::vector<engine::Vec2>& places, float seconds, int tag, std::function<void()> arrived);

    engine::Node* _inner = nullptr;  // what is left of the view inside its margins
    std::vector<engine::RefPtr<engine::Widget>> _items;
    float _top = 0, _bottom = 0, _left = 0, _right = 0;
};
