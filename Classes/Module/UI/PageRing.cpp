#include "Module/UI/PageRing.h"
#include "engine/base/Frame.h"

using namespace engine;

bool PageRing::init() {
    setClipping(true);
    onScroll = [this](ScrollView*, ScrollEvent event) {
        if (event == ScrollEvent::Scrolling) ++_scrollCount;
        followFinger();
        // Deferred: the pages must not change during the view's own callback.
        if (event == ScrollEvent::Settled) scheduleOnce(this, "center", [this] { center(); });
    };
    return PageView::init();
}

void PageRing::setPages(int count, std::function<Widget*(int page)> makePage) {
    auto turned = std::exchange(onTurned, {});  // rebuilding must not report a page turn
    removeAllItems();
    _count = count;
    _scrollCount = 0;
    _makePage = std::move(makePage);
    if (count == 1) addPage(0, 0);
    for (int i = 0; count > 1 && i < 3; ++i) addPage(i - 1, i);
    jumpToPage(count > 1 ? 1 : 0);
    _told = getPage();
    setTouchEnabled(count > 1);
    onTurned = std::move(turned);
}

void PageRing::addPage(int page, int index) {
    page = (page + _count) % _count;
    Widget* widget = _makePage(page);
    widget->setTag(page);
    insert(widget, index);
}

Widget* PageRing::getPageWidget() const { return dynamic_cast<Widget*>(item(currentPage())); }

int PageRing::getPage() const {
    Node* page = item(currentPage());
    return page ? page->tag() : -1;
}

void PageRing::turnPage(int way) {
    if (_count > 1 && currentPage() == 1) scrollToPage(1 + way);
}

void PageRing::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase != TouchPhase::Moved) _scrollCount = 0;
    PageView::handleTouch(touch, phase);
}

void PageRing::followFinger() {
    if (getPage() == _told) return;
    _told = getPage();
    notify(onTurned);
}

// Makes the page in view the middle one again.
void PageRing::center() {
    int at = currentPage();
    if (_count < 2 || at == 1 || isDragged()) return;
    int page = getPage();
    removeItem(at == 0 ? 2 : 0);
    if (at == 0)
        addPage(page - 1, 0);
    else
        addPage(page + 1, 2);
    jumpToPage(1);
}
