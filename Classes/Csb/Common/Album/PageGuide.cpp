#include "Csb/Common/Album/PageGuide.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows which page is open, by a row of dots of which one is lit. If there are too many pages for dots, shows numbers
// such as "12/36" instead.
void PageGuide::setPageGuide(int currentPage, int pageCount) {
    constexpr int maxDots = 8;  // more dots would not fit between the buttons that turn the page
    if (pageCount > maxDots) {
        showPageNumbers(currentPage, pageCount);
        return;
    }
    const std::size_t dotCount = pageCount < 2 ? 0 : pageCount;  // a single page needs no guide
    const bool hasTheseDots = !_dots.empty() && _dots.size() == dotCount;
    if (!hasTheseDots) createDots(dotCount);
    setDotStatus(currentPage);  // lights the dot of this page
}

// Replaces whatever is shown by a row of dots, none of which is lit yet.
void PageGuide::createDots(std::size_t count) {
    constexpr float dotSize = 10, distance = 20;
    removeAllChildren();
    _dots.clear();
    for (std::size_t i = 0; i < count; ++i) {
        auto* dot = make<SimpleCsb>("album_page.csb");
        dot->setX(distance * static_cast<float>(i));
        addChild(dot);
        _dots.push_back(dot);
    }
    setSize(_dots.empty() ? Size{} : Size{_dots.back()->position().x + dotSize, dotSize});  // centres the row of dots
}

// Replaces the dots by a text such as "12/36". `currentPage` counts from 0, the text from 1.
void PageGuide::showPageNumbers(int currentPage, int pageCount) {
    removeAllChildren();
    _dots.clear();
    auto* numbers = make<SimpleCsb>("album_pages.csb");
    need<Text>(numbers->getCsb(), "pages")->setText(std::to_string(currentPage + 1) + "/" + std::to_string(pageCount));
    addChild(numbers);
    setSize({});  // centres the text, like the dots
}

void PageGuide::setDotStatus(int currentPage) {
    for (int page = 0; page < static_cast<int>(_dots.size()); ++page)
        _dots[page]->gotoEndFrameAndPause(page == currentPage ? "on" : "off");
}
