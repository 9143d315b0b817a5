#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A scrolling column or row of nodes, which are called items. Items may have any size, which may also change.
class ListView : public ScrollView {
public:
    void append(Node* item) { addChild(item); }  // adds the item at the end
    void insert(Node* item, int index);          // inserts the item before the present item at `index`
    void removeItem(int index);
    void removeAllItems() { removeAllChildren(); }
    int count() const { return static_cast<int>(content()->children().size()); }
    Node* item(int index) const;          // returns the item at that index, or null
    int indexOf(const Node* item) const;  // returns the item's index; -1 if it is not in the list
    void setSpacing(float spacing);       // sets the distance between two items
    // When an item has changed its size, the list calls this function in the next frame. Call it yourself if you need
    // the new positions at once.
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
    virtual float lengthOf(const Node* item) const;  // returns the item's height in a column, its width in a row
    float startOf(int index) const;                  // returns the item's distance from the start of the list
    void tapItemAt(Vec2 world) override;             // calls onSelected for the item at that point

private:
    float totalLength() const;  // returns the length of all items, with the spacing

    float _spacing = 0;
    float _arrangedLength = 0;  // the value of totalLength() when the items were last arranged
};

// A row of pages, each as large as the view. A flick turns to the next page.
class PageView : public ListView {
public:
    PageView() { setAxis(Axis::Horizontal); }
    int currentPage() const;  // the index of the visible page; during a turn, that of the new page; -1: no pages
    void jumpToPage(int index) { jumpToItem(index); }    // turns to the page, without an animation
    void scrollToPage(int index, float seconds = 0.5f);  // turns to the page, with an animation

protected:
    float lengthOf(const Node*) const override { return length(); }
    void startInertia(float speed) override;  // turns to the page that the player has flicked to
};

}  // namespace engine
