#include "Module/UI/PageRing.h"
#include "engine/base/Frame.h"

using namespace engine;

bool PageRing::init() {
    setClipping(true);
    onScroll = [this](ScrollView*, ScrollEvent event) {
        if (event == ScrollEvent::Scrolling) ++_scrollCount;
        reportTurn();
        // In the next frame, because this callback must not add or remove pages.
        if (event == ScrollEvent::Settled) scheduleOnce(this, "center", [this] { centerCurrentPage(); });
    };
    return PageView::init();
}

void PageRing::setPages(int count, std::function<Widget*(int page)> makePage) {
    const std::function<void()> savedOnTurned = onTurned;
    onTurned = {};  // building the pages must not report a turn
    removeAllItems();
    _count = count;
    _scrollCount = 0;
    _makePage = std::move(makePage);
    if (count == 1) addPage(0, 0);
    if (count > 1)
        for (int index : {0, 1, 2}) addPage(index - 1, index);  // the last page, the first and the second
    jumpToPage(count > 1 ? 1 : 0);
    _reportedPage = getPage();
    setTouchEnabled(count > 1);
    onTurned = savedOnTurned;
}

// Builds a page and inserts it at `index` of the view. `page` may lie one before the first or one after the last.
void PageRing::addPage(int page, int index) {
    const int wrappedPage = (page + _count) % _count;
    Widget* widget = _makePage(wrappedPage);
    widget->setTag(wrappedPage);
    insert(widget, index);
}

Widget* PageRing::getPageWidget() const { return dynamic_cast<Widget*>(item(currentPage())); }

int PageRing::getPage() const {
    Node* page = item(currentPage());
    return page ? page->tag() : -1;
}

void PageRing::turnPage(int step) {
    const bool isTurning = currentPage() != 1;  // the current page is the middle one, at index 1, unless it is turning
    if (_count > 1 && !isTurning) scrollToPage(1 + step);
}

void PageRing::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase != TouchPhase::Moved) _scrollCount = 0;
    PageView::handleTouch(touch, phase);
}

void PageRing::reportTurn() {
    if (getPage() == _reportedPage) return;
    _reportedPage = getPage();
    notify(onTurned);
}

// Replaces the page that is no longer a neighbour, so that the current page is the middle one of three again.
void PageRing::centerCurrentPage() {
    const int index = currentPage(), page = getPage();
    if (_count < 2 || index == 1 || isDragged()) return;
    if (index == 0) {
        removeItem(2);
        addPage(page - 1, 0);
    } else {
        removeItem(0);
        addPage(page + 1, 2);
    }
    jumpToPage(1);
}
