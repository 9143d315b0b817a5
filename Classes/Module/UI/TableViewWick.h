#pragma once
#include "engine/ui/Panel.h"

// Arranges items of any size in rows, from left to right and from top to bottom. Its owner sets the size first; the
// height then grows with the items. It does not scroll by itself, but may be a child of a list.
class TableViewWick : public engine::Panel {
public:
    bool init() override;
    void setSize(engine::Size size) override;  // including the margins

    float rowMargin = 0, columnMargin = 0;  // between items
    void setMargin(float top, float bottom, float left, float right);
    // Sets the margins so that `count` columns stand in the middle of `width`. Call it before adding items.
    void setColumns(int count, float itemWidth, float width);

    void pushBackCustomItem(engine::Widget* item);  // in the next free place
    void addItem(engine::Widget* item);             // not positioned until the next pack()
    // Appends an item of that size with `content` in its middle. The content's own origin must be its middle, too.
    void pushBackCell(engine::Node* content, engine::Size size);
    // What pushBackCell() has added, as far as it is of the class `Content`.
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
    int getIntersectsIndex(const engine::Rect& area) const;  // of the item that overlaps `area` most; -1: none

    // Closes the gaps between the items, and reduces the height to what they need.
    void pack();
    void packWithAnimation();  // also reduces the height gradually, so that the list around this view does not jump
    std::function<void()> onPackAnimationStart, onPackAnimationEnd;
    // Moves an item to another index. All items slide to their new places, and then `moved` is called. Returns false
    // when there is no such item, or another move is not over yet.
    bool moveItem(int from, int to, std::function<void()> moved = {});

private:
    engine::Vec2 nextPlace(engine::Vec2 previous, float previousWidth, float bottom, float width) const;
    std::vector<engine::Vec2> layOut();
    void setInnerHeight(float height);
    void setSlack(float slack);
    void slide(const std::vector<engine::Vec2>& places, float seconds, int tag, std::function<void()> arrived);

    engine::Node* _inner = nullptr;  // the view's area inside its margins
    std::vector<engine::RefPtr<engine::Widget>> _items;
    float _top = 0, _bottom = 0, _left = 0, _right = 0;  // the margins
    float _slack = 0;  // unused height below the items, which packWithAnimation() reduces to 0
};
