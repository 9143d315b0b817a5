#pragma once
#include "engine/ui/Panel.h"

// Arranges items of any size in rows, from left to right and from top to bottom. Its owner sets the width, and the
// height grows with the items. Does not scroll by itself, but may be part of a list.
class TableViewWick : public engine::Panel {
public:
    bool init() override;
    void setSize(engine::Size size) override;  // including the margins

    float rowMargin = 0, columnMargin = 0;  // between items
    void setMargin(float top, float bottom, float left, float right);
    // Sets the margins so that `count` columns are in the middle of `width`. Call before adding items.
    void setColumns(int count, float itemWidth, float width);

    void pushBackCustomItem(engine::Widget* item);  // adds an item in the next free place
    void addItem(engine::Widget* item);             // adds an item without a place, which the next pack() gives
    // Appends an item with `content` in its middle. The content's own origin must be its middle.
    void pushBackCell(engine::Node* content, engine::Size size);
    // All contents of the class `Content` that pushBackCell() has added.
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

    engine::Widget* getItem(int index) const;        // null outside the list
    int getIndex(const engine::Widget* item) const;  // the item's index; -1: it is not here
    // The index of the item that overlaps `area` most; -1: none does.
    int getIntersectsIndex(const engine::Rect& area) const;

    void pack();               // closes the gaps between the items, and fits the height
    void packWithAnimation();  // like pack(), but the items slide to their places
    std::function<void()> onPackAnimationStart, onPackAnimationEnd;
    // Moves an item to another index. All items slide to their new places, and then `moved` is called. Returns false
    // when there is no such item, or another move is not over yet.
    bool moveItem(int from, int to, std::function<void()> moved = {});

private:
    engine::Vec2 findNextPlace(engine::Vec2 previous, float previousWidth, float bottom, float width) const;
    std::vector<engine::Vec2> calcPlacesAndFitHeight();  // where the items belong
    void setInnerHeight(float height);                   // the height for the items
    void setUnusedHeight(float height);                  // the height below the items
    void shrinkGradually(float heightBefore);
    float getLowestEdge() const;  // of all items; call this only if there are any
    void slide(const std::vector<engine::Vec2>& places, float seconds, int tag, std::function<void()> arrived);

    engine::Node* _inner = nullptr;  // the view's area inside its margins
    std::vector<engine::RefPtr<engine::Widget>> _items;
    float _top = 0, _bottom = 0, _left = 0, _right = 0;  // the margins
    float _unusedHeight = 0;  // below the items; packWithAnimation() gradually reduces it to 0
};
