#pragma once
#include "engine/ui/Panel.h"

// Lays out items of any size: they fill rows from the left, and rows go down from the top. It grows with its items; its
// owner gives it a size first, and scrolls it.
class TableViewWick : public engine::Panel {
public:
    bool init() override;
    void setSize(engine::Size size) override;  // including the margins

    float rowMargin = 0, columnMargin = 0;  // between items
    void setMargin(float top, float bottom, float left, float right);
    // Centres `count` columns, ten points apart, in `width`. The view becomes as high as its rows.
    void setColumns(int count, float itemWidth, float width);

    void pushBackCustomItem(engine::Widget* item);  // in the next free place
    void addItem(engine::Widget* item);             // not positioned until the next pack()
    // Appends an item of that size that wraps `content`, whose origin must be its middle.
    void pushBackCell(engine::Node* content, engine::Size size);
    // The contents of the items from pushBackCell() that are of this class.
    template <class Content> std::vector<Content*> cells() const {
        std::vector<Content*> cells;
        for (auto& item : _items)
            for (auto& child : item->children())
                if (auto* cell = dynamic_cast<Content*>(child.get())) cells.push_back(cell);
        return cells;
    }
    void removeItem(engine::Widget* item);  // leaves a gap until the next pack()
    void removeItem(int index) { removeItem(getItem(index)); }
    void removeAllItems();

    engine::Widget* getItem(int index) const;                // null outside the list
    int getIndex(const engine::Widget* item) const;          // -1: none
    int getIntersectsIndex(const engine::Rect& area) const;  // of the item that `area` covers best; -1: none

    // Closes the gaps, and removes the rows that become empty.
    void pack();
    void packWithAnimation();  // also gives up the height little by little, so that a list around it glides
    std::function<void()> onPackAnimationStart, onPackAnimationEnd;
    // Moves an item; all items slide to their new places, and then `moved` is called. Returns false during another
    // move.
    bool moveItem(int from, int to, std::function<void()> moved = {});

private:
    engine::Vec2 nextPlace(engine::Vec2 last, float lastWidth, float bottom, float width) const;
    std::vector<engine::Vec2> places();
    void setInnerHeight(float height);
    void setSlack(float slack);
    void slide(const std::vector<engine::Vec2>& places, float seconds, int tag, std::function<void()> arrived);

    engine::Node* _inner = nullptr;  // the view's area inside its margins
    std::vector<engine::RefPtr<engine::Widget>> _items;
    float _top = 0, _bottom = 0, _left = 0, _right = 0;
    float _slack = 0;  // below the items: height that is no longer needed
};
