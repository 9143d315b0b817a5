#pragma once
#include "engine/ui/ListView.h"

// Pages that the player turns by swiping; after the last one comes the first again. To save memory, only the current
// page and its two neighbours exist as nodes.
class PageRing : public engine::PageView {
public:
    bool init() override;
    // `makePage` builds a page as large as the view, whenever it is needed.
    void setPages(int count, std::function<engine::Widget*(int page)> makePage);
    int getPageCount() const { return _count; }
    int getPage() const;                                 // during a turn, the new page; -1: there is none
    engine::Widget* getPageWidget() const;               // null without pages
    void turnPage(int step);                             // 1: forwards; -1: back
    int getScrollCount() const { return _scrollCount; }  // scroll events since the finger came down
    void handleTouch(engine::Touch& touch, engine::TouchPhase phase) override;

    std::function<void()> onTurned;

private:
    void addPage(int page, int nodeIndex);  // `nodeIndex`: among the view's nodes
    void reportPageIfChanged();
    void restoreNeighbourPages();

    int _count = 0, _scrollCount = 0;
    int _reportedPage = -1;          // the page at the last call of onTurned
    bool _isReplacingPages = false;  // setPages() must not call onTurned
    std::function<engine::Widget*(int)> _makePage;
};
