#pragma once
#include "engine/ui/ListView.h"

// A PageView that wraps around: after the last page comes the first. To save memory, only the current page and its two
// neighbours exist as nodes.
class PageRing : public engine::PageView {
public:
    bool init() override;
    // Shows the first of `count` pages. `makePage` builds a page, as large as the view, when it is needed.
    void setPages(int count, std::function<engine::Widget*(int page)> makePage);
    int getPageCount() const { return _count; }
    int getPage() const;                                 // the current page, or the one that is turned to; -1: none
    engine::Widget* getPageWidget() const;               // the node of the current page; null without pages
    void turnPage(int step);                             // 1: to the next page; -1: to the previous page
    int getScrollCount() const { return _scrollCount; }  // the number of scroll events during the current touch
    void handleTouch(engine::Touch& touch, engine::TouchPhase phase) override;

    std::function<void()> onTurned;  // called when getPage() has changed

private:
    void addPage(int page, int index);  // builds a page; `index`: its place among the three
    void reportPageIfChanged();         // calls onTurned
    void centerCurrentPage();           // after a turn, puts the current page between two others again

    int _count = 0, _scrollCount = 0;
    int _reportedPage = -1;  // the page at the last call of onTurned
    std::function<engine::Widget*(int)> _makePage;
};
