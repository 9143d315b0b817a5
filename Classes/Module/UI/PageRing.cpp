#include "Module/UI/PageRing.h"
#include "engine/base/Frame.h"

using namespace engine;

// The three nodes that exist. The current page is in the middle.
static constexpr int left = 0, middle = 1, right = 2;

bool PageRing::init() {
    setClipping(true);  // hides the neighbours of the current page
    onScroll = [this](ScrollView*, ScrollEvent event) {
        // In a room, the player can also drag items off the page. A high count shows that the finger turns it instead.
        if (event == ScrollEvent::Scrolling) ++_scrollCount;
        reportPageIfChanged();
        const bool hasComeToRest = event == ScrollEvent::Settled;
        // After a turn, the current page needs a new neighbour. That waits for the next frame, as this callback must
        // not add or remove pages.
        if (hasComeToRest) scheduleOnce(this, "center", [this] { restoreNeighbourPages(); });
    };
    return PageView::init();
}

// Of many pages, only three exist as nodes: the current one, here the first, between its neighbours.
void PageRing::setPages(int count, std::function<Widget*(int page)> makePage) {
    _isReplacingPages = true;
    removeAllItems();
    _count = count;
    _scrollCount = 0;
    _makePage = std::move(makePage);
    const bool canTurn = count > 1;
    if (canTurn) {
        addPage(count - 1, left);  // the last page; if there are only two pages, it is also the one on the right
        addPage(0, middle);
        addPage(1, right);
    } else if (count == 1) {
        addPage(0, /*nodeIndex=*/0);
    }
    jumpToPage(canTurn ? middle : 0);  // a node's index, not a page's number: at most three pages have nodes
    setTouchEnabled(canTurn);
    _reportedPage = getPage();
    _isReplacingPages = false;
}

void PageRing::addPage(int page, int nodeIndex) {
    Widget* node = _makePage(page);
    node->setTag(page);  // getPage() reads this
    insert(node, nodeIndex);
}

Widget* PageRing::getPageWidget() const { return dynamic_cast<Widget*>(item(currentPage())); }

int PageRing::getPage() const {
    Node* node = item(currentPage());
    return node ? node->tag() : -1;
}

void PageRing::turnPage(int step) {
    const bool isTurning = currentPage() != middle;
    if (_count > 1 && !isTurning) scrollToPage(middle + step);
}

void PageRing::handleTouch(Touch& touch, TouchPhase phase) {
    const bool isSameTouch = phase == TouchPhase::Moved;
    if (!isSameTouch) _scrollCount = 0;
    PageView::handleTouch(touch, phase);
}

void PageRing::reportPageIfChanged() {
    if (_isReplacingPages || getPage() == _reportedPage) return;
    _reportedPage = getPage();
    notify(onTurned);
}

// After a turn, puts the current page back into the middle of the three nodes.
void PageRing::restoreNeighbourPages() {
    if (_count < 2 || isDragged()) return;  // when a dragged page comes to rest, this is called again

    const int page = getPage();  // its number among all pages
    const int nodeIndex = currentPage();
    if (nodeIndex == left) {
        const int previousPage = (page + _count - 1) % _count;
        removeItem(right);
        addPage(previousPage, left);
        jumpToPage(middle);
    } else if (nodeIndex == right) {
        const int nextPage = (page + 1) % _count;
        removeItem(left);
        addPage(nextPage, right);
        jumpToPage(middle);
    }
}
