#pragma once
#include "engine/ui/ListView.h"

// Pages that the player turns by swiping. After the last page comes the first one again. To save memory, only the
// current page and its two neighbours exist as nodes.
class PageRing : public engine::PageView {
public:
    bool init() override;
    // `makePage` is called when a page is needed, and has to build it as large as the view.
    void setPages(int count, std::function<engine::Widget*(int page)> makePage);
    int getPageCount() const { return _count; }
    int getPage() const;  // the current page, or the one to which the view is turning; -1: there is none
    engine::Widget* getPageWidget() const;               // null without pages
    void turnPage(int step);                             // 1: to the next page; -1: to the previous page
    int getScrollCount() const { return _scrollCount; }  // of this touch; above 0, the finger is turning the page
    void handleTouch(engine::Touch& touch, engine::TouchPhase phase) override;

    std::function<void()> onTurned;  // called when getPage() has changed

private:
    void addPage(int page, int nodeIndex);  // `nodeIndex`: among the view's nodes
    void reportPageIfChanged();
    void restoreNeighbourPages();

    int _count = 0, _scrollCount = 0;
    int _reportedPage = -1;          // at the last call of onTurned
    bool _isReplacingPages = false;  // setPages() must not call onTurned
    std::function<engine::Widget*(int)> _makePage;
};
