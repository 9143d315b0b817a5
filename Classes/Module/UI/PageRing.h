#pragma once
#include "engine/ui/ListView.h"

// Pages that go round: after the last one comes the first. Only the one in view and its two neighbours exist.
class PageRing : public engine::PageView {
public:
    bool init() override;
    // Shows the first of so many pages. `makePage` gives each when it comes near, as large as the view.
    void setPages(int count, std::function<engine::Widget*(int page)> makePage);
    int getPageCount() const { return _count; }
    int getPage() const;                                 // the one in view, or that it turns to; -1: there are none
    engine::Widget* getPageWidget() const;               // null when there are none
    void turnPage(int way);                              // 1 to the next, -1 to the one before
    int getScrollCount() const { return _scrollCount; }  // how often the finger that is down has moved the pages
    void handleTouch(engine::Touch& touch, engine::TouchPhase phase) override;

    std::function<void()> onTurned;  // another page is in view

private:
    void addPage(int page, int index);
    void followFinger();
    void center();

    int _count = 0, _told = -1, _scrollCount = 0;
    std::function<engine::Widget*(int)> _makePage;
};
