#include "Module/UI/PageRing.h"
#include "engine/base/Frame.h"

using namespace engine;

// Prepares the view. Whenever a page has been turned, the three pages are arranged again, so that the current one is
// between its neighbours.
bool PageRing::init() {
    setClipping(true);  // hides the neighbours of the current page
    onScroll = [this](ScrollView*, ScrollEvent event) {
        if (event == ScrollEvent::Scrolling) ++_scrollCount;  // counts the scrolls during the present touch
        reportPageIfChanged();
        const bool hasComeToRest = event == ScrollEvent::Settled;
        // Waits for the next frame, as this callback must not add or remove pages.
        if (hasComeToRest) scheduleOnce(this, "center", [this] { centerCurrentPage(); });
    };
    return PageView::init();
}

// Replaces all pages, and shows the first one. If there are several, also builds its neighbours: the second page on the
// right, and the last page on the left.
void PageRing::setPages(int count, std::function<Widget*(int page)> makePage) {
    const std::function<void()> savedOnTurned = onTurned;
    onTurned = {};  // building the pages must not report a turn
    removeAllItems();
    _count = count;
    _scrollCount = 0;
    _makePage = std::move(makePage);
    const bool canTurn = count > 1;
    if (canTurn) {
        addPage(/*page=*/-1, /*index=*/0);  // the page before the first one is the last one
        addPage(/*page=*/0, /*index=*/1);
        addPage(/*page=*/1, /*index=*/2);
    } else if (count == 1) {
        addPage(/*page=*/0, /*index=*/0);
    }
    const int indexOfFirstPage = canTurn ? 1 : 0;
    jumpToPage(indexOfFirstPage);
    _reportedPage = getPage();
    setTouchEnabled(canTurn);
    onTurned = savedOnTurned;
}

// Builds a page, and inserts it into the view at `index`. The last page comes before the first one, and the first page
// after the last one.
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

void PageRing::reportPageIfChanged() {
    if (getPage() == _reportedPage) return;
    _reportedPage = getPage();
    notify(onTurned);
}

// Called after a turn, when the current page is the first or the last of the three nodes. Replaces the node at the
// other end by a new neighbour, so that the current page is in the middle again.
void PageRing::centerCurrentPage() {
    constexpr int left = 0, middle = 1, right = 2;
    const int place = currentPage();  // the index among the three nodes
    const int page = getPage();       // the index among all pages
    const bool isCentered = place == middle;
    if (_count < 2 || isCentered || isDragged()) return;  // when a dragged page comes to rest, this is called again
    if (place == left) {
        removeItem(right);
        addPage(page - 1, left);
    } else {
        removeItem(left);
        addPage(page + 1, right);
    }
    jumpToPage(middle);
}
