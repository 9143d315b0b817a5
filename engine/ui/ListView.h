#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A scrolling column or row of nodes, called items. Their sizes may differ, and change.
class ListView : public ScrollView {
public:
    void append(Node* item) { addChild(item); }
    void insert(Node* item, int index);  // at the end if the list is shorter
    void removeItem(int index);
    void removeAllItems() { removeAllChildren(); }
    int count() const { return static_cast<int>(content()->children().size()); }
    Node* item(int index) const;          // null if there is none
    int indexOf(const Node* item) const;  // -1 if it is not in the list
    void setSpacing(float spacing);
    // When an item has changed its size, the list calls this in the next frame. Call it yourself if that is too late.
    void arrange();

    void jumpToItem(int index);  // without an animation
    std::function<void(ListView*, int index)> onSelected;

    void setAxis(Axis axis) override;
    void attach(Node* child, int z, const std::string& name) override;
    void detach(Node* child, bool stopActions) override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;

protected:
    virtual float lengthOf(const Node* item) const;  // along the list
    float startOf(int index) const;                  // the distance from the start of the list
    void tapItemAt(Vec2 world) override;

private:
    float totalLength() const;

    float _spacing = 0;
    float _arrangedLength = 0;
};

// Each item is a page, as large as the view.
class PageView : public ListView {
public:
    PageView() { setAxis(Axis::Horizontal); }
    int currentPage() const;  // during a turn, the new page; -1: no pages
    void jumpToPage(int index) { jumpToItem(index); }
    void scrollToPage(int index, float seconds = 0.5f);

protected:
    float lengthOf(const Node*) const override { return length(); }
    void startInertia(float speed) override;
};

}  // namespace engine
