#pragma once
#include "engine/ui/Panel.h"

// Arranges items of any size in rows, from left to right and from top to bottom. The height grows with the items. The
// view does not scroll by itself, but can be part of a list.
class TableViewWick : public engine::Panel {
public:
    bool init() override;
    void setSize(engine::Size size) override;  // `size` includes the margins

    float rowMargin = 0, columnMargin = 0;                             // between the items
    void setMargin(float top, float bottom, float left, float right);  // around the items
    // Call this before adding items.
    void centerColumns(int count, float itemWidth, float width);

    void pushBackCustomItem(engine::Widget* item);  // in the next free place
    void addItem(engine::Widget* item);             // gets its place at the next pack()
    // Puts `content` into the middle of a new item of this size. The content must be drawn around its own origin.
    void pushBackCell(engine::Node* content, engine::Size size);
    template <class Content> std::vector<Content*> cells() const {
        std::vector<Content*> cells;
        for (auto& item : _items)
            for (auto& child : item->children())
                if (auto* cell = dynamic_cast<Content*>(child.get())) cells.push_back(cell);
        return cells;
    }
    void removeItem(engine::Widget* item);  // the gap closes at the next pack()
    void removeItem(int index) { removeItem(getItem(index)); }
    void removeAllItems();

    engine::Widget* getItem(int index) const;                // null: no such item
    int getIndex(const engine::Widget* item) const;          // -1: the item is not here
    int getIntersectsIndex(const engine::Rect& area) const;  // -1: none

    void pack();
    void packWithAnimation();
    std::function<void()> onPackAnimationStart, onPackAnimationEnd;
    // The items slide to their new places. Does nothing, and returns false, if there is no item at `from` or `to`, if
    // `from` equals `to`, or if the last move is not over yet.
    bool moveItem(int from, int to, std::function<void()> moved = {});

private:
    struct Arrangement {
        std::vector<engine::Vec2> places;  // the upper left corner of each item
        float height = 0;                  // of all rows together
    };
    Arrangement calculateArrangement() const;
    void shrinkTo(float innerHeight);
    void setInnerHeight(float height);  // of the area with the items
    void setHeightBelowItems(float height);
    void shrinkGradually(float heightBefore);
    float getLowestEdge() const;  // call this only if there are items
    void slide(const std::vector<engine::Vec2>& places, float seconds);
    // `tag`: Packing or Moving.
    void callAfterSlide(float seconds, int tag, std::function<void()> arrived);

    engine::Node* _inner = nullptr;  // the view's area inside its margins
    std::vector<engine::RefPtr<engine::Widget>> _items;
    float _top = 0, _bottom = 0, _left = 0, _right = 0;
    float _heightBelowItems = 0;  // of the empty space that packWithAnimation() reduces to 0
};
