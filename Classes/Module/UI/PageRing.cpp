#include "Module/UI/PageRing.h"
#include "engine/base/Frame.h"

using namespace engine;

// The three nodes that exist. The current page is in the middle.
static constexpr int left = 0, middle = 1, right = 2;

// The player turns the pages by swiping. To save memory, only the current page and its two neighbours exist.
bool PageRing::init() {
    setClipping(true);  // hides the neighbours of the current page
    onScroll = [this](ScrollView*, ScrollEvent event) {
        // From some pages, the player drags furniture into the room. By getScrollCount(), their owner can tell whether
        // the finger is turning the page instead.
        if (event == ScrollEvent::Scrolling) ++_scrollCount;
        reportPageIfChanged();
        const bool hasComeToRest = event == ScrollEvent::Settled;
        // When a page has been turned, the new one lacks a neighbour on one side. It is added in the next frame, as
        // this callback must not add or remove pages.
        if (hasComeToRest) scheduleOnce(this, "center", [this] { restoreNeighbourPages(); });
    };
    return PageView::init();
}

// Replaces all pages, and shows page 0. Only three pages exist as nodes: the one that the player sees, and its
// neighbours, to which a swipe leads. Their order is `left`, `middle`, `right`.
void PageRing::setPages(int count, std::function<Widget*(int page)> makePage) {
    _isReplacingPages = true;  // keeps the changes below from calling onTurned
    removeAllItems();
    _count = count;
    _scrollCount = 0;  // how often the finger has scrolled since it came down
    _makePage = std::move(makePage);
    const bool canTurn = count > 1;
    if (canTurn) {
        addPage(count - 1, left);  // the pages form a ring, so the last one comes before the first
        addPage(0, middle);
        addPage(1, right);  // with only two pages, the same one as on the left
    } else if (count == 1) {
        addPage(0, /*nodeIndex=*/0);  // without neighbours
    }
    jumpToPage(canTurn ? middle : 0);  // to the node of page 0
    setTouchEnabled(canTurn);
    _reportedPage = getPage();  // so onTurned is first called when the player turns to another page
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

// Only three pages exist as nodes. When the player has turned to the first or last of them, this page needs a new
// neighbour there. The node at the other end goes, so the current page is in the middle again.
void PageRing::restoreNeighbourPages() {
    if (_count < 2 || isDragged()) return;  // when a dragged page comes to rest, this is called again

    const int page = getPage();           // its number among all pages
    const int nodeIndex = currentPage();  // which of the three nodes it is
    if (nodeIndex == left) {
        const int previousPage = (page + _count - 1) % _count;
        removeItem(right);
        addPage(previousPage, left);
        jumpToPage(middle);  // where the current page is now
    } else if (nodeIndex == right) {
        const int nextPage = (page + 1) % _count;
        removeItem(left);
        addPage(nextPage, right);
        jumpToPage(middle);
    }
}
