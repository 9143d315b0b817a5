#pragma once
#include "engine/ui/ListView.h"

// Pages that the player turns by swiping. After the last page comes the first one again. To save memory, only the
// current page and its two neighbours exist as nodes.
class PageRing : public engine::PageView {
public:
    bool init() override;
    // Shows the first of `count` pages. `makePage` builds a page, as large as the view, when it is needed.
    void setPages(int count, std::function<engine::Widget*(int page)> makePage);  // replaces all pages
    int getPageCount() const { return _count; }
    int getPage() const;  // returns the current page, or the one to which the view is turning; -1: there is none
    engine::Widget* getPageWidget() const;               // returns the node of the current page, or null without pages
    void turnPage(int step);                             // 1: to the next page; -1: to the previous page
    int getScrollCount() const { return _scrollCount; }  // how many movements of this touch have scrolled the view
    void handleTouch(engine::Touch& touch, engine::TouchPhase phase) override;

    std::function<void()> onTurned;  // called when getPage() has changed

private:
    void addPage(int page, int nodeIndex);  // builds a page; `nodeIndex` is its place among the three nodes
    void reportPageIfChanged();             // calls onTurned if getPage() has changed
    void restoreNeighbourPages();           // builds the page that is missing beside the current one after a turn

    int _count = 0, _scrollCount = 0;
    int _reportedPage = -1;          // the page at the last call of onTurned
    bool _isReplacingPages = false;  // setPages() is building the pages, which is no turn
    std::function<engine::Widget*(int)> _makePage;
};
