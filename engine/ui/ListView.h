#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A scrolling column or row of nodes, which are called items. Items may have any size, which may also change.
class ListView : public ScrollView {
public:
    void append(Node* item) { addChild(item); }
    void insert(Node* item, int index);  // puts it before the item that has this index now
    void removeItem(int index);
    void removeAllItems() { removeAllChildren(); }
    int count() const { return static_cast<int>(content()->children().size()); }
    Node* item(int index) const;          // null if there is no such item
    int indexOf(const Node* item) const;  // -1 if it is not in the list
    void setSpacing(float spacing);       // the distance between two items
    // Happens by itself in the next frame after an item has changed its size. Call this if you need the new positions
    // at once.
    void arrange();  // places all items according to their sizes

    void jumpToItem(int index);                            // scrolls to the item, without an animation
    std::function<void(ListView*, int index)> onSelected;  // called when the player has tapped an item

    void setAxis(Axis axis) override;
    void attach(Node* child, int z, const std::string& name) override;
    void detach(Node* child, bool stopActions) override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;

protected:
    virtual float lengthOf(const Node* item) const;  // the item's height in a column, its width in a row
    float startOf(int index) const;                  // the item's distance from the beginning of the list
    void tapItemAt(Vec2 world) override;             // calls onSelected for the item at that point

private:
    float totalLength() const;  // the length of all items, with the spacing between them

    float _spacing = 0;
    float _arrangedLength = 0;  // the totalLength() for which the items were last arranged
};

// A row of pages, each as large as the view. A flick turns to the next page.
class PageView : public ListView {
public:
    PageView() { setAxis(Axis::Horizontal); }
    int currentPage() const;  // the index of the visible page, or of the one that is turned to; -1: there is none
    void jumpToPage(int index) { jumpToItem(index); }    // turns to the page, without an animation
    void scrollToPage(int index, float seconds = 0.5f);  // turns to the page, with an animation

protected:
    float lengthOf(const Node*) const override { return length(); }
    void startInertia(float speed) override;  // turns to the page that the player has flicked to
};

}  // namespace engine
