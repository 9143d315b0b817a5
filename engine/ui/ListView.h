#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A scrolling column or row of nodes of any size. It lays them out again when their sizes change.
class ListView : public ScrollView {
public:
    void append(Node* item) { addChild(item); }
    void insert(Node* item, int index);
    void removeItem(int index);
    void removeAllItems() { removeAllChildren(); }
    int count() const { return static_cast<int>(content()->children().size()); }
    Node* item(int index) const;          // null outside the list
    int indexOf(const Node* item) const;  // -1: none
    void setMargin(float margin);         // between items
    void arrange();                       // lays the items out now, for code that measures right after a change of size

    void jumpToItem(int index);
    std::function<void(ListView*, int index)> onSelected;  // an item was tapped

    void setAxis(Axis axis) override;
    void attach(Node* child, int z, const std::string& name) override;  // appends an item
    void detach(Node* child, bool cleanUp) override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;

protected:
    virtual float lengthOf(const Node* item) const;
    float startOf(int index) const;
    void handleTap(Vec2 world) override;

private:
    float totalLength() const;

    float _margin = 0, _arrangedLength = 0;
};

// A row of pages as large as the view, turned one at a time by a flick.
class PageView : public ListView {
public:
    PageView() { setAxis(Axis::Horizontal); }
    int currentPage() const;  // -1 without pages; during a turn, the target page
    void jumpToPage(int index) { jumpToItem(index); }
    void scrollToPage(int index, float seconds = 0.5f);

protected:
    float lengthOf(const Node*) const override { return length(); }
    void startInertia(float speed) override;
};

}  // namespace engine
