#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {

// A row or column of widgets of any size, one after the other in the order in which they were added.
class ListView : public ScrollView {
public:
    void append(Node* item) { insert(item, count()); }
    void insert(Node* item, int index);
    void removeItem(int index);
    void removeAllItems();
    int count() const { return static_cast<int>(_items.size()); }
    Node* item(int index) const;          // null outside the list
    int indexOf(const Node* item) const;  // -1: none
    void setMargin(float margin);         // between items
    void setPadding(float start, float end);
    void arrange();  // after an item changed its size

    void jumpToItem(int index);
    std::function<void(ListView*, int index)> onSelected;  // an item was tapped

    void detach(Node* child, bool cleanUp) override;
    void setSize(Size size) override;

private:
    std::vector<RefPtr<Node>> _items;
    float _margin = 0, _paddingStart = 0, _paddingEnd = 0;
};

// Full-size pages, one at a time, turned by a flick.
class PageView : public ScrollView {
public:
    PageView();
    void addPage(Node* page) { insertPage(page, pageCount()); }
    void insertPage(Node* page, int index);
    void removePage(int index);
    void removeAllPages();
    int pageCount() const { return static_cast<int>(_pages.size()); }
    Node* page(int index) const;
    int currentPage() const;  // -1: there is none; already the new one when Settled comes
    void jumpToPage(int index);
    void scrollToPage(int index, float seconds = 0.5f);

protected:
    Vec2 restingPlace(Vec2 wanted) const override;

private:
    std::vector<RefPtr<Node>> _pages;
};

}  // namespace engine
