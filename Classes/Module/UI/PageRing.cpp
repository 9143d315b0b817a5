#include "Module/UI/PageRing.h"
#include "engine/base/Frame.h"

using namespace engine;

// The three nodes that exist. The current page is in the middle.
static constexpr int left = 0, middle = 1, right = 2;

// Follows the player's finger, which turns the pages.
bool PageRing::init() {
    setClipping(true);  // hides the neighbours of the current page
    onScroll = [this](ScrollView*, ScrollEvent event) {
        // The player can also drag furniture off a page into the room. By this count, the owner of the pages knows that
        // the finger is turning the page instead.
        if (event == ScrollEvent::Scrolling) ++_scrollCount;
        reportPageIfChanged();
        const bool hasComeToRest = event == ScrollEvent::Settled;
        // Only the current page and its two neighbours exist. After a turn, one neighbour is missing, but this callback
        // must not add or remove pages. So that waits for the next frame.
        if (hasComeToRest) scheduleOnce(this, "center", [this] { restoreNeighbourPages(); });
    };
    return PageView::init();
}

// Replaces all pages, and shows the first one. If there are several, the last page is on its left, and the second one
// on its right. The others get their nodes only when the player comes near them.
void PageRing::setPages(int count, std::function<Widget*(int page)> makePage) {
    _isReplacingPages = true;  // keeps the changes below from calling onTurned
    removeAllItems();
    _count = count;
    _scrollCount = 0;
    _makePage = std::move(makePage);
    const bool canTurn = count > 1;
    if (canTurn) {
        addPage(count - 1, left);  // the last page; if there are only two, it is also the one on the right
        addPage(0, middle);
        addPage(1, right);
    } else if (count == 1) {
        addPage(0, /*nodeIndex=*/0);
    }
    jumpToPage(canTurn ? middle : 0);  // to the node of the first page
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

    const int page = getPage();  // its number among all pages
    const int nodeIndex = currentPage();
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
